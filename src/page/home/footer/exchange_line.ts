/*
 * Builds the footer's line with the price of one coin in the site's currency, asking
 * WalletController for the rate and returning `null` if it has none.
 */
import { KxFormatUtil } from '@/common/amounts/kx_format_util'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { locator } from '@/kernel/locator'
import { session } from '@/session/session'

/** The exchange rate of a coin as a text: "1BTC = $ 65000.50". `null` while it is unknown. */
export function exchangeLine(): string | null {
  const wallet = locator.find('WalletController')
  const { areaCurrency, currency } = session.site
  const coin = (session.isLoggedIn ? wallet.state.selectedCurrency : (areaCurrency ?? 'BTC')).toUpperCase()
  const target = (currency ?? '').toUpperCase()
  const rate = wallet.currencyAmountExchange(coin, target, 'footer', 1)
  if (rate === null) return null
  // Drops trailing zeros after the second decimal: "0.10000000" becomes "0.10", while "3.00" stays
  // as it is.
  const text = KxFormatUtil.formatAmountMax8least2(rate).replace(/(\.\d\d\d*?)0+$/, '$1')
  return `1${coin} = ${KxMoneyTip.currency(target)} ${text}`
}
