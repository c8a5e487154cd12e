import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import { awardsOf, levelOf, THRESHOLDS } from '../account/vip_levels'
import { onDoings } from '../bonus/doings'
import { convert } from '../money'
import { people } from '../people'
import type { Player } from '../players'
import { notify } from '../wallet/ledger'

/** A unit of it, bet on anything, is a point of experience. */
export const CURRENCY = 'USD'
/** From this level on, deposits bring experience too. */
const BOOSTED = 3

/** The most that a deposit can bring at a level. */
export const mostAt = (level: number) => (level < BOOSTED ? 0 : 500 * (level + 1))
export const pointsFor = (deposit: Decimal.Value, level: number) =>
  Decimal.min(new Decimal(deposit).times(10 + level).div(10), mostAt(level)).floor()

export const levelIn = (player: Player) => levelOf(accountOf(player).experience)

/** Adds experience, and tells of each level that it reaches. */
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

// The others stay at the levels that they are known by.
const isOne = (player: Player) => !people.includes(player)
onDoings({
  bet(player, { stake, currency }) {
    if (isOne(player)) gain(player, convert(stake, currency, CURRENCY))
  },
  deposit(player, { amount, currency }) {
    const points = pointsFor(convert(amount, currency, CURRENCY), levelIn(player))
    if (isOne(player) && points.gte(1)) grant(player, points)
  },
})
