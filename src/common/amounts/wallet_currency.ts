import { walletCurrencySymbols } from './currency_symbols'
import { type Amount, DecimalText, groupThousands } from './decimal_text'
import { KxFormatUtil } from './kx_format_util'
import { KxMoneyTip } from './kx_money_tip'

/** Currency symbols, icons and amounts as the wallet shows them. Its short amounts are rounded: "123.46k". */
export class WalletCurrency {
  static readonly currencyMap = walletCurrencySymbols

  static readonly cryptoCurrency: readonly string[] =
    'btc eth ltc usdt doge bch xrp eos trx bnb usdc ape busd cro dai link sand shib uni matic'.split(' ')

  static isCrypto(code: string): boolean {
    return WalletCurrency.cryptoCurrency.includes(code.toLowerCase())
  }

  /** The symbol of a currency, or its code if it has none. */
  static currency(code: string): string {
    return walletCurrencySymbols.get(code.toUpperCase()) ?? code.toUpperCase()
  }

  static currencySvg(code: string): string {
    return KxMoneyTip.currencySvg(code || 'common_coin')
  }

  /** Shortens 123456.78 to "123.46k". Amounts below 100,000 stay long. */
  static formatNumber(amount: Amount, { asFixed = 2 } = {}): string {
    const value = DecimalText.strict(amount)
    const { length } = value.sign ? '' : value.whole
    if (length > 9) return `${value.shift(-9).round(asFixed)}b`
    if (length > 6) return `${value.shift(-6).round(asFixed)}m`
    if (length > 5) return `${value.shift(-3).round(asFixed)}k`
    return value.round(asFixed)
  }

  /** Returns the amount without symbol and commas. Decimals after the second (crypto: the eighth) are cut off. */
  static plainAmount(amount: Amount, code: string): string {
    const { formatAmount2, formatAmountMax8least2 } = KxFormatUtil
    return (WalletCurrency.isCrypto(code) ? formatAmountMax8least2 : formatAmount2)(amount)
  }

  /** Returns "$1,234,567.89" or "-€50.00". Crypto amounts have no commas; `showCrptoType` adds their code. */
  static amountByType(
    amount: Amount,
    code: string,
    { isFormatNumber = false, showCrptoType = false, showLegalType = true } = {},
  ): string {
    const whole = WalletCurrency.plainAmount(amount, code)
    const text = isFormatNumber ? WalletCurrency.formatNumber(whole) : whole
    if (WalletCurrency.isCrypto(code)) return showCrptoType ? code + text : text

    const symbol = WalletCurrency.currency(code)
    if (text.startsWith('-')) return `-${symbol}${groupThousands(text.slice(1))}`
    return (showLegalType ? symbol : '') + groupThousands(text)
  }
}
