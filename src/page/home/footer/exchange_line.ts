import { KxFormatUtil } from '@/common/amounts/kx_format_util'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { locator } from '@/kernel/locator'
import { session } from '@/session/session'

/** What one coin is worth: "1BTC = $ 65000.50", with up to 8 decimals; `null` while nobody knows. */
export function exchangeLine(): string | null {
  const wallet = locator.find('WalletController')
  const { areaCurrency, currency } = session.site
  const coin = (session.isLoggedIn ? wallet.state.selectedCurrency : (areaCurrency ?? 'BTC')).toUpperCase()
  const target = (currency ?? '').toUpperCase()
  const rate = wallet.currencyAmountExchange(coin, target, 'footer', 1)
  if (rate === null) return null
  const text = KxFormatUtil.formatAmountMax8least2(rate).replace(/(\.\d\d\d*?)0+$/, '$1')
  return `1${coin} = ${KxMoneyTip.currency(target)} ${text}`
}
