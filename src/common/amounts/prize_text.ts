import { KxMoneyTip } from './kx_money_tip'
import { WalletCurrency } from './wallet_currency'

/** A prize with its currency's symbol: "₱1,234.50". Show it with `dir="ltr"`, or Arabic pages reorder its parts. */
export const prizeText = (amount: string | null, currency: string | null) =>
  KxMoneyTip.currency(currency ?? '') +
  WalletCurrency.amountByType(amount || '0', currency ?? '', { showLegalType: false })

/** Like `prizeText()`, but without commas: "₱1234.50". For amounts that the player has won, claimed or been paid. */
export const plainPrizeText = (amount: string | null, currency: string | null) =>
  KxMoneyTip.currency(currency ?? '') + WalletCurrency.plainAmount(amount || '0', currency ?? '')

/** Like `prizeText()`, but with the code of a cryptocurrency, for places without a coin icon: "2.50 USDT". */
export const namedAmount = (amount: string | null, currency: string | null) =>
  prizeText(amount, currency) + (WalletCurrency.isCrypto(currency ?? '') ? ` ${currency}` : '')
