/*
 * Keeps each player's cash-out history and moves the amount of a full wheel into the wallet. A
 * reward id joins the player id and the round number, so a request for a past round can be told
 * apart from one that matches nothing. `cashOut` makes its checks before it changes anything, then
 * records the payout, starts the next round and credits the wallet.
 */
import { accountOf } from '../account/accounts'
import { Refusal } from '../core'
import { book, convert } from '../money'
import { allPlayers, type Player } from '../players'
import { seededRandom, DAY, timeText } from '../records'
import { balanceChanged, ledgerOf, notify } from '../wallet/ledger'
import { CURRENCY, isFull, nextRound, taskOf, wheelOf } from './wheel'

interface CashOut {
  task: number
  time: number
  amount: string
  currency: string
}

/** The newest first. */
export const cashOutsOf = (player: Player): CashOut[] =>
  (player.more.cashOuts ??= player === allPlayers()[0] ? sample(player) : [])

/**
 * The fixed seed makes the random numbers repeat after a restart, while the times still count back
 * from now.
 */
function sample({ areaCurrency: currency }: Player): CashOut[] {
  const { between } = seededRandom(12)
  // Entry 0 lies 3 to 7 days back and entry 1 lies 9 to 13, so the ranges don't overlap and the
  // order holds. The task ids run from 90040 down to 90014, below the id of the first real round.
  return Array.from({ length: 27 }, (_, i) => ({
    task: taskOf() - i - 1,
    time: Date.now() - (i * 6 + between(3, 7)) * DAY,
    amount: convert(between(2, 10) * 10, CURRENCY, currency),
    currency,
  }))
}

export const cashOutRow = (player: Player) => (one: CashOut) => ({
  amount: one.amount,
  currency: one.currency,
  cashTime: timeText(one.time),
  cashTimestamp: one.time,
  playerId: String(player.id),
  taskId: String(one.task),
  username: player.username,
  headImg: accountOf(player).headImg,
  vipLevel: player.vipLevel,
})

export const hasDeposited = (player: Player) => ledgerOf(player).deposits.some(({ status }) => status === 1)

const rewardId = (player: Player, round: number) => `W${player.id}-${round}`

/** The id of the reward in the current round; empty until the player has won enough. */
export const rewardOf = (player: Player) =>
  isFull(wheelOf(player)) ? rewardId(player, wheelOf(player).round) : ''

/**
 * Pays the amount on the wheel into the wallet, once a day at most. Returns false if the id belongs to another
 * reward.
 */
export function cashOut(player: Player, reward: string) {
  const wheel = wheelOf(player)
  // Copied before `nextRound` resets this same wheel object, which would leave an amount of 0.00
  // to pay.
  const { round, amount } = wheel
  // In round 2 this covers the ids that end in -0 and -1.
  const isEarlier = Array.from({ length: round }, (_, i) => rewardId(player, i)).includes(reward)
  if (isEarlier) throw new Refusal(10140001, 'This bonus has been claimed already')
  // `rewardOf` is empty until the wheel is full, so without the first test an empty id would match
  // and be paid.
  if (!reward || reward !== rewardOf(player)) return false
  if (!hasDeposited(player)) throw new Refusal(500, 'Please make a deposit first')
  const open = player.more.cashOutFrom ?? 0
  if (Date.now() < open) throw new Refusal(10200016, String(open))

  const { areaCurrency: currency } = player
  const paid = convert(amount, CURRENCY, currency)
  // The wait runs from this payout, not from midnight.
  player.more.cashOutFrom = Date.now() + DAY
  cashOutsOf(player).unshift({ task: taskOf(round), time: Date.now(), amount: paid, currency })
  nextRound(wheel)
  book(player, currency, paid)
  notify(player, 'push_free_spin_receive_reward', { amount: paid, currency })
  balanceChanged(player)
  return true
}
