import { money } from '@/common/amounts/money'

/** "+15.0%" for "15.0"; an empty text for "0". */
export const bonusMark = (ratio: string) => (money(ratio).gt(0) ? `+${ratio}%` : '')
