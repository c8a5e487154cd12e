import { Decimal } from 'decimal.js'
import { payoutOf } from '../bets'
import { Refusal } from '../core'
import { convert, money } from '../money'
import type { Player } from '../players'
import { dayText, HOUR } from '../records'
import { push } from '../push'
import { round } from '../wallet/channels'
import { onActions } from './actions'
import { idOf, stateOf } from './state'
import { LOSS_RESCUE_TASK } from './terms'

const LASTS = 2 * HOUR
/** How many dollars a player must lose in one day before he is offered a bonus. */
const LARGE = 50

interface Offer {
  id: number
  rewardCurrency: string
  currency: string
  freeBonus: number
  rewardDetailId: string
  rechargeBonus: number
  rechargeRequire: number
  inrRatio: number
  rewardEndTimeLong: number
  /** The player gets either this bonus or one with a deposit. `received` is set once he has one of them. */
  reward: { received?: boolean }
}

const lastOffer = (player: Player): Offer | undefined => player.more.rescue

export function rescueFor(player: Player) {
  const offer = lastOffer(player)
  return offer && !offer.reward.received && offer.rewardEndTimeLong > Date.now() ? offer : undefined
}

/** Offers a tenth of the loss without a deposit, or three times as much with one. */
export function offerRescue(player: Player, lost: Decimal.Value = round(25, player.areaCurrency)) {
  const freeBonus = Math.max(1, new Decimal(lost).div(10).floor().toNumber())
  const key = `rescue-${Date.now()}`
  const data = {
    id: LOSS_RESCUE_TASK,
    rewardCurrency: player.areaCurrency,
    currency: player.areaCurrency,
    freeBonus,
    rewardDetailId: `L${idOf(player, key)}`,
    rechargeBonus: freeBonus * 3,
    rechargeRequire: freeBonus * 5,
    inrRatio: 200,
    rewardEndTimeLong: Date.now() + LASTS,
  }
  player.more.rescue = { ...data, reward: {} } satisfies Offer
  push('push_luck_compensation', { data }, (client) => client.playerId === player.id)
  return data
}

export function checkRescue(player: Player) {
  if (!rescueFor(player)) throw new Refusal(500, 'This offer has ended')
}

onActions({
  bet(player, bet) {
    const { lost } = stateOf(player)
    const today = dayText(Date.now())
    const before = lost?.day === today ? lost : { day: today, amount: '0', hadOffer: false }
    const amount = new Decimal(before.amount).plus(bet.stake).minus(payoutOf(bet))
    const isLarge = amount.gte(convert(LARGE, 'USD', bet.currency))
    const hadOffer = before.hadOffer || isLarge
    stateOf(player).lost = { day: today, amount: amount.toFixed(), hadOffer }
    if (isLarge && !before.hadOffer && player.password) offerRescue(player, money(amount, bet.currency))
  },
})
