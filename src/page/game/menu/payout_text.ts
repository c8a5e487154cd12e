import { DecimalText, groupThousands } from '@/common/amounts/decimal_text'

const NONE = '999999'

/** Shows an amount with two decimals. Uses eight if it has that many itself, or would otherwise be shown as 0.00. */
export function payoutText(amount: string) {
  const payout = DecimalText.read(amount) ?? DecimalText.strict(NONE)
  const short = payout.round(2)
  const isFine = payout.fraction.replace(/0+$/, '').length >= 8
  return groupThousands(isFine || (!payout.isZero && !/[1-9]/.test(short)) ? payout.round(8) : short)
}
