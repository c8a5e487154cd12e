import type { Amount } from '@/common/amounts/decimal_text'
import { namedAmount } from '@/common/amounts/prize_text'
import { type TextKey, tr } from '@/translation/message'

/** The name of an order in messages to the player, such as "Tips · $21.00 · Benjo". */
export function titleOf(what: TextKey, amount: Amount, currency: string, ...more: string[]) {
  return [tr(what), namedAmount(String(amount), currency), ...more]
    .filter(Boolean)
    .map((text) => `\u2068${text}\u2069`)
    .join(' · ')
}
