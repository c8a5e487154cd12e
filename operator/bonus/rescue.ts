import { Decimal } from 'decimal.js'
import { payoutOf } from '../bets'
import { Refusal } from '../core'
import { convert, money } from '../money'
import type { Player } from '../players'
import { dayText, HOUR } from '../records'
import { push } from '../push'
import { round } from '../wallet/channels'
import { onDoings } from './doings'
import { idOf, stateOf } from './state'
import { LOSS_RESCUE_TASK } from './terms'

const LASTS = 2 * HOUR
/** A loss of so many dollars in a day deserves a comfort. */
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
  /** The deposit page offers the other half of the choice, and marks it here once it was taken. */
  reward: { received?: boolean }
}

const lastOffer = (player: Player): Offer | undefined => player.more.rescue

export function rescueFor(player: Player) {
  const offer = lastOffer(player)
  return offer && !offer.reward.received && offer.rewardEndTimeLong > Date.now() ? offer : undefined
}

/** Offers a tenth of a loss at once, or three times as much with a deposit. */
export function comfort(player: Player, lost: Decimal.Value = round(25, player.areaCurrency)) {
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
  push('push_luck_compensation', { data }, (line) => line.player === player.id)
  return data
}

export function checkRescue(player: Player) {
  if (!rescueFor(player)) throw new Refusal(500, 'This offer has ended')
}

onDoings({
  bet(player, bet) {
    const { lost } = stateOf(player)
    const today = dayText(Date.now())
    const before = lost?.day === today ? lost : { day: today, amount: '0', isComforted: false }
    const amount = new Decimal(before.amount).plus(bet.stake).minus(payoutOf(bet))
    const isLarge = amount.gte(convert(LARGE, 'USD', bet.currency))
    const isComforted = before.isComforted || isLarge
    stateOf(player).lost = { day: today, amount: amount.toFixed(), isComforted }
    if (isLarge && !before.isComforted && player.password) comfort(player, money(amount, bet.currency))
  },
})
