import type { Player } from '../players'

/** The experience at which each VIP level begins. */
export const THRESHOLDS = [
  0, 100, 1_000, 5_000, 10_000, 25_000, 50_000, 100_000, 250_000, 500_000, 1_000_000, 2_500_000, 5_000_000,
  10_000_000, 25_000_000, 50_000_000,
]

export const thresholdOf = (level: number) => THRESHOLDS[Math.min(level, THRESHOLDS.length - 1)]!
export const levelOf = (experience: number) => THRESHOLDS.findLastIndex((from) => from <= experience)

/** Granted experience that the player has yet to redeem, by its code. */
export const awardsOf = (player: Player): Map<string, number> =>
  (player.more.awards ??= new Map(player.vipLevel ? [[`${player.id}A`, 120]] : []))
