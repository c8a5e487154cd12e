import type { Amount } from '@/common/amounts/decimal_text'
import { prizeText } from '@/common/amounts/prize_text'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { type TextKey, tr } from '@/translation/message'

/** "Tips · $21.00 · Benjo", "Tips · 2.50 USDT · Benjo". */
export function titleOf(what: TextKey, amount: Amount, currency: string, ...more: string[]) {
  const coins = WalletCurrency.isCrypto(currency) ? ` ${currency}` : ''
  return [tr(what), prizeText(String(amount), currency) + coins, ...more]
    .map((text) => `\u2068${text}\u2069`)
    .join(' · ')
}
