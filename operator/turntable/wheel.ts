import { Decimal } from 'decimal.js'
import { Refusal } from '../core'
import { book } from '../money'
import type { Player } from '../players'
import { seededRandom, DAY, dayText } from '../records'
import { balanceChanged } from '../wallet/ledger'

/** All amounts on the wheel are in dollars. */
export const CURRENCY = 'USD'
export const TARGET = '100.00'
/** What the first spin always wins. Guests see this amount, too. */
export const FIRST = '82.40'
/** How many spins a round has, with the first one, where the player picks one of four boxes. */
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
  /** How many spins the player has made; `spins` are left. */
  times: number
  spins: number
  amount: string
  /** The offer of extra spins, called "easy cash-out": 1 if the app has to show it, 2 if it has shown it. */
  easy: 0 | 1 | 2
  /** The latest first. */
  wins: Win[]
  helpers: { player: Player; time: number }[]
}

const luck = seededRandom(Date.now())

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

/**
 * The id of a round in the API. The first round has the same id for all, so that guests can keep their win after a
 * login.
 */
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

/** Turns the wheel once. Returns the prize, and in `level` the number of its segment. */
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

/** Gives a player the first win that he saw as a guest. It counts as his first spin. */
export function keepFirst(player: Player, task: unknown, amount: unknown) {
  const wheel = wheelOf(player)
  if (wheel.times || taskOf(wheel.round) !== Number(task) || amount !== FIRST)
    throw new Refusal(500, 'This bonus is not yours')
  spin(player)
}

/** Adds the spins of the "easy cash-out", once the app has shown it. */
export function addEasySpins(player: Player) {
  const wheel = wheelOf(player)
  if (wheel.easy !== 1) return
  wheel.easy = 2
  wheel.spins += EASY_SPINS
}

/** Gives the player a spin because a friend has followed his invitation. Each friend counts once a round. */
export function help(helper: Player, player: Player) {
  const { helpers } = wheelOf(player)
  if (helper === player) throw new Refusal(500, 'You cannot help yourself')
  if (helpers.some((one) => one.player === helper)) throw new Refusal(500, 'You have helped already')
  helpers.unshift({ player: helper, time: Date.now() })
  wheelOf(player).spins++
}
