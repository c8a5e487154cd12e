import { DecimalText } from '@/common/amounts/decimal_text'
import { Tools } from '@/common/amounts/tools'
import { tr, trNamed } from '@/translation/message'
import type { VipExperienceBean, VipProgressLevelDetailVOList } from './vip_beans'

/** The data behind the cards of the VIP levels. A card's index is its level, starting with 0. */
export interface VipStanding {
  levels: readonly VipProgressLevelDetailVOList[]
  /** The player's own level. */
  level: number
  /** The player's experience points, as a decimal text. */
  experience: string
}

const isLast = ({ levels, level }: VipStanding) => level === levels.length - 1
const neededFor = ({ levels }: VipStanding, index: number) => Number(levels[index]?.needWaterValue ?? 0)

/** 12345 becomes "12.3K", and 2500000 "2.5M". Further digits are dropped. */
export function foramtValue(value: string | number): string {
  const whole = Tools.formartNum(String(DecimalText.tolerant(value)), 0)
  if (whole.length > 6) return `${Tools.formartNum(Number(whole) / 1_000_000, 1)}M`
  if (whole.length > 4) return `${Tools.formartNum(Number(whole) / 1_000, 1)}K`
  return whole
}

/** How much of the progress bar on a VIP level's card is filled, from 0 to 1. */
export function curretnLevelProgress(standing: VipStanding, index: number): number {
  const { level, experience } = standing
  if (isLast(standing) || index < level) return 1
  const gained = Number(experience)
  if (index > level || !gained) return 0
  return Math.min(Math.max(gained / neededFor(standing, index + 1), 0), 1)
}

/** The text that says how many whole points are missing to reach a level, and at least 1; empty if none are. */
export function missingTo(vip: number, needed: number, experience: number): string {
  const missing = needed - experience
  if (missing <= 0) return ''
  return trNamed('vip_exp_needed', { value: foramtValue(Math.max(1, missing)), vip: String(vip) })
}

export function toNextLevelExpirences(standing: VipStanding, index: number): string {
  const { level, experience } = standing
  if (isLast(standing) && index === level) return tr('vip_highest_level')
  if (index < level) return ''
  const vip = index > level ? index : index + 1
  return missingTo(vip, neededFor(standing, vip), Number(experience))
}

/**
 * Returns a VIP level. The progress bar on a level's card is full once the player has the points for the returned
 * level.
 */
const aimOf = (standing: VipStanding, index: number) =>
  index === standing.level && !isLast(standing) ? index + 1 : index

/** The player's points on a level card, such as "EXP 1.2K / "; empty for a level that he hasn't reached. */
export function progressLevelCurrentExp(standing: VipStanding, index: number): string {
  if (index > standing.level) return ''
  const isFull = aimOf(standing, index) === index
  return `EXP ${foramtValue(isFull ? neededFor(standing, index) : standing.experience)} / `
}

export const progressLevelNextExp = (standing: VipStanding, index: number): string =>
  index > standing.level ? '' : foramtValue(neededFor(standing, aimOf(standing, index)))

/** The points that can be redeemed at a level. Decimals of each award are dropped. */
export const redeemableAt = (level?: VipProgressLevelDetailVOList): number =>
  (level?.vipProgressExperienceRewardVOList ?? []).reduce(
    (sum, { redeemExperience }) => sum + Math.trunc(Number(redeemExperience ?? 0)),
    0,
  )

/** The amount per month that can be withdrawn without a fee at a level; empty if there is none. */
export function freeQuotaAt(info: VipExperienceBean, index: number): string {
  const limit = info.vipProgressLevelDetailVOList?.[index]?.monthCashLimit ?? ''
  return info.cashFreeType === 1 && !DecimalText.tolerant(limit).isZero ? limit : ''
}
