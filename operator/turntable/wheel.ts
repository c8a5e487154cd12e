import { Decimal } from 'decimal.js'
import { Refusal } from '../core'
import { book } from '../money'
import type { Player } from '../players'
import { chance, DAY, dayText } from '../records'
import { balanceChanged } from '../wallet/ledger'

/** The wheel counts in dollars. */
export const CURRENCY = 'USD'
export const TARGET = '100.00'
/** What the first spin brings; a guest is shown it, too. */
export const FIRST = '82.40'
/** With the first, which the player chooses from four boxes. */
const SPINS = 2
export const EASY_SPINS = 3
const FIRST_TASK = 90_041

export enum Kind {
  range = 1,
  wallet,
  nothing,
  cashOut,
  spins,
}

/** The segments, clockwise from the top. */
export const rewards = [
  { type: Kind.range, icon: 'coins', amount: '0.50', maxAmount: '5.00', weight: 45 },
  { type: Kind.nothing, icon: 'clover', weight: 15 },
  { type: Kind.wallet, icon: 'wallet', amount: '1.00', weight: 10 },
  { type: Kind.spins, icon: 'spin', count: '1', weight: 15 },
  { type: Kind.range, icon: 'bag', amount: '5.00', maxAmount: '10.00', weight: 15 },
  { type: Kind.cashOut, icon: 'notes', weight: 0 },
] as const

export interface Win {
  type: Kind
  amount: string
  time: number
}

export interface Wheel {
  round: number
  end: number
  /** Spins so far, and left. */
  times: number
  spins: number
  amount: string
  /** The easy cash-out: 1 is due, 2 was shown. */
  easy: 0 | 1 | 2
  /** The latest first. */
  wins: Win[]
  helpers: { player: Player; time: number }[]
}

const luck = chance(Date.now())

export const roundEnd = () => Date.parse(`${dayText(Date.now())}T00:00:00+08:00`) + 3 * DAY
const fresh = (round: number): Wheel => ({
  round,
  end: roundEnd(),
  times: 0,
  spins: SPINS,
  amount: '0.00',
  easy: 0,
  wins: [],
  helpers: [],
})

/** A guest and a new player have the same task, so that what he has won before the login stays his. */
export const taskOf = (round = 0) => FIRST_TASK + round

export const nextRound = (wheel: Wheel) => Object.assign(wheel, fresh(wheel.round + 1))

export function wheelOf(player: Player): Wheel {
  const wheel: Wheel = (player.more.wheel ??= fresh(0))
  return wheel.end > Date.now() ? wheel : nextRound(wheel)
}

const missing = ({ amount }: Wheel) => new Decimal(TARGET).minus(amount)
export const isFull = (wheel: Wheel) => missing(wheel).lte(0)

function add(wheel: Wheel, type: Kind, amount: string) {
  if (type === Kind.range) wheel.amount = new Decimal(wheel.amount).plus(amount).toFixed(2)
  wheel.wins.unshift({ type, amount, time: Date.now() })
}

function choose() {
  let place = luck.next() * rewards.reduce((sum, { weight }) => sum + weight, 0)
  return rewards.findIndex(({ weight }) => (place -= weight) < 0)
}

/** Turns the wheel once; tells the level of the segment that it stops at, and what that brings. */
export function spin(player: Player, index = choose()) {
  const wheel = wheelOf(player)
  if (!wheel.spins || isFull(wheel)) throw new Refusal(10140014, 'There is no spin left')
  wheel.spins--
  if (!wheel.times++) {
    add(wheel, Kind.range, FIRST)
    return { type: Kind.range, amount: FIRST, level: 1, easyStatus: 0 }
  }
  const reward = rewards[index]!
  let amount = '0'
  if (reward.type === Kind.range) {
    const cents = luck.between(Number(reward.amount) * 100, Number(reward.maxAmount) * 100)
    amount = Decimal.min(cents / 100, missing(wheel)).toFixed(2)
    add(wheel, reward.type, amount)
  } else if (reward.type === Kind.wallet) {
    amount = reward.amount
    add(wheel, reward.type, amount)
    book(player, CURRENCY, amount)
    balanceChanged(player)
  } else if (reward.type === Kind.spins) {
    amount = reward.count
    wheel.spins += Number(amount)
  }
  if (!wheel.spins && !wheel.easy && !isFull(wheel)) wheel.easy = 1
  return { type: reward.type, amount, level: index + 1, easyStatus: wheel.easy === 1 ? 1 : 0 }
}

/** Keeps what a player was shown as a guest. It counts as the first spin. */
export function keepFirst(player: Player, task: unknown, amount: unknown) {
  const wheel = wheelOf(player)
  if (wheel.times || taskOf(wheel.round) !== Number(task) || amount !== FIRST)
    throw new Refusal(500, 'This bonus is not yours')
  spin(player)
}

/** The easy cash-out was shown, and brings its spins. */
export function easeOut(player: Player) {
  const wheel = wheelOf(player)
  if (wheel.easy !== 1) return
  wheel.easy = 2
  wheel.spins += EASY_SPINS
}

/** A friend who follows a player's invitation brings him a spin, once in a round. */
export function help(helper: Player, player: Player) {
  const { helpers } = wheelOf(player)
  if (helper === player) throw new Refusal(500, 'You cannot help yourself')
  if (helpers.some((one) => one.player === helper)) throw new Refusal(500, 'You have helped already')
  helpers.unshift({ player: helper, time: Date.now() })
  wheelOf(player).spins++
}
