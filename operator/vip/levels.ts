import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import { awardsOf, levelOf, THRESHOLDS } from '../account/vip_levels'
import { onActions } from '../bonus/actions'
import { convert } from '../money'
import { bots } from '../bots'
import type { Player } from '../players'
import { notify } from '../wallet/ledger'

/** A bet of one dollar brings one point of experience. */
export const CURRENCY = 'USD'
/** From this VIP level on, deposits bring experience, too. */
const BOOSTED = 3

/** The most points that a deposit can bring at a level. */
export const mostAt = (level: number) => (level < BOOSTED ? 0 : 500 * (level + 1))
export const pointsFor = (deposit: Decimal.Value, level: number) =>
  Decimal.min(new Decimal(deposit).times(10 + level).div(10), mostAt(level)).floor()

export const levelIn = (player: Player) => levelOf(accountOf(player).experience)

/** Adds experience, and notifies the player of each new level. */
export function gain(player: Player, points: Decimal.Value) {
  const account = accountOf(player)
  const before = levelIn(player)
  account.experience = new Decimal(account.experience).plus(points).toDecimalPlaces(2).toNumber()
  player.vipLevel = levelIn(player)
  for (let level = before + 1; level <= player.vipLevel; level++)
    notify(player, 'push_vip_level_up', { level })
}

export const missingIn = (player: Player) => {
  const { experience } = accountOf(player)
  return new Decimal(THRESHOLDS[levelIn(player) + 1] ?? experience).minus(experience)
}

let nextAward = 1
/** Grants experience that the player has to redeem. */
export function grant(player: Player, points: Decimal.Value) {
  awardsOf(player).set(`${player.id}B${nextAward++}`, Number(points))
  notify(player, 'push_vip_reward_generate', {})
}

export function redeem(player: Player, codes: string[]) {
  const awards = awardsOf(player)
  for (const code of codes) {
    const points = awards.get(code) ?? 0
    awards.delete(code)
    gain(player, points)
  }
}

// Made-up players keep their levels.
const isReal = (player: Player) => !bots.includes(player)
onActions({
  bet(player, { stake, currency }) {
    if (isReal(player)) gain(player, convert(stake, currency, CURRENCY))
  },
  deposit(player, { amount, currency }) {
    const points = pointsFor(convert(amount, currency, CURRENCY), levelIn(player))
    if (isReal(player) && points.gte(1)) grant(player, points)
  },
})
