import { type Bet, betsOf } from '../bets'
// This file sorts the sample bets, which has to happen first.
import '../home/live_bets'
import { allPlayers, type Player } from '../players'
import type { Deposit, Withdrawal } from '../wallet/entries'
import { ledgerOf } from '../wallet/ledger'

interface Listener {
  bet?(player: Player, bet: Bet): void
  deposit?(player: Player, deposit: Deposit): void
  withdrawal?(player: Player, withdrawal: Withdrawal): void
}

const listeners: Listener[] = []
/** Calls the listener once for each bet, each paid deposit and each completed withdrawal. */
export const onActions = (listener: Listener) => void listeners.push(listener)

interface Known {
  bet?: Bet
  orders: WeakSet<Deposit | Withdrawal>
}
const known = new Map<Player, Known>()

const paidIn = (player: Player) => ledgerOf(player).deposits.filter(({ status }) => status === 1)
const paidOut = (player: Player) => ledgerOf(player).withdrawals.filter(({ status }) => status === 2)

// What players did before the start is not reported.
for (const player of allPlayers())
  known.set(player, {
    bet: betsOf(player)[0],
    orders: new WeakSet([...paidIn(player), ...paidOut(player)]),
  })

function newBets(player: Player, last: Bet | undefined) {
  const bets = betsOf(player)
  if (bets[0] === last) return []
  const at = last ? bets.indexOf(last) : -1
  // If the list no longer holds the last known bet, all its bets are new.
  return bets.slice(0, at < 0 ? bets.length : at).reverse()
}

function reportActionsOf(player: Player) {
  const mine = known.get(player) ?? { orders: new WeakSet() }
  known.set(player, mine)
  const bets = newBets(player, mine.bet)
  mine.bet = bets.at(-1) ?? mine.bet
  const isNew = (order: Deposit | Withdrawal) => !mine.orders.has(order) && mine.orders.add(order)
  const [deposits, withdrawals] = [paidIn(player).filter(isNew), paidOut(player).filter(isNew)]
  for (const listener of listeners) {
    for (const bet of bets) listener.bet?.(player, bet)
    for (const deposit of deposits) listener.deposit?.(player, deposit)
    for (const withdrawal of withdrawals) listener.withdrawal?.(player, withdrawal)
  }
}

/** Reports what players have done since the last call. */
export const reportActions = () => allPlayers().forEach(reportActionsOf)
setInterval(reportActions, 1000).unref()
