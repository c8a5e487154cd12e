import { money } from '@/common/amounts/money'

/** "+15%" for "15.0"; an empty text for "0". */
export function bonusMark(ratio: string): string {
  const percent = money(ratio)
  return percent.gt(0) ? `+${percent.toFixed()}%` : ''
}
