import { KxMoneyTip } from './kx_money_tip'
import { WalletCurrency } from './wallet_currency'

/** A prize with its currency's sign: "₱1,234.50". Show it from left to right. */
export const prizeText = (amount: string | null, currency: string | null) =>
  KxMoneyTip.currency(currency ?? '') +
  WalletCurrency.amountByType(amount || '0', currency ?? '', { showLegalType: false })

/** The same where no coin is drawn beside it: "2.50 USDT". */
export const namedAmount = (amount: string | null, currency: string | null) =>
  prizeText(amount, currency) + (WalletCurrency.isCrypto(currency ?? '') ? ` ${currency}` : '')
