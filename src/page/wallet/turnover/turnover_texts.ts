/*
 * Turns the raw fields of a turnover record into what the player reads: a status with its color, a
 * type, amounts and the time of creation. The functions are independent of each other and accept
 * null fields, for which each has a fallback.
 */
import type { CoinsMosaicBean } from '@/api/wallet/deposit_bean'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { hourMinute, padded } from '@/common/dates/date_texts'
import type { TextKey } from '@/translation/message'

interface Status {
  text: TextKey
  color: string
}

export const STATUSES: Record<string, Status> = {
  Not_Started: { text: 'wallet_lock_not_started', color: '#dae3eb' },
  Ongoing: { text: 'wallet_lock_ongoing', color: '#ff7919' },
  Done: { text: 'wallet_lock_done', color: '#20c68b' },
  Expired: { text: 'auth_expired', color: '#c8c8c8' },
}
const UNKNOWN: Status = { text: 'wallet_lock_not_started', color: 'transparent' }

/**
 * Replaces just the first space, so "Not Started" finds `Not_Started`. A null or unlisted status
 * gets the transparent `UNKNOWN`.
 */
export const statusOf = ({ mosaicStatus }: CoinsMosaicBean) =>
  STATUSES[mosaicStatus?.replace(' ', '_') ?? ''] ?? UNKNOWN

const DEPOSIT = 1
/**
 * Every type except 1 counts as a bonus, null included.
 */
export const typeText = (type: number | null): TextKey =>
  type === DEPOSIT ? 'common_deposit' : 'common_bonus'

export const amountIn = (amount: string | null, { currency }: CoinsMosaicBean) =>
  WalletCurrency.amountByType(amount ?? '0', currency ?? '', { showLegalType: false })

/** Returns the date and time of creation, in the player's time zone, like "05/31/2025 14:07". */
export function createdOn({ coinsTimeLong }: CoinsMosaicBean) {
  // `getMonth()` counts from 0, hence the + 1 below.
  const date = new Date(coinsTimeLong ?? 0)
  return `${padded(date.getMonth() + 1)}/${padded(date.getDate())}/${date.getFullYear()} ${hourMinute(date)}`
}
