import { type Bet, betsOf } from '../bets'
// It sorts the bets that there are.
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
/** Tells of each bet, each paid deposit and each withdrawal, once. */
export const onDoings = (listener: Listener) => void listeners.push(listener)

interface Known {
  bet?: Bet
  orders: WeakSet<Deposit | Withdrawal>
}
const known = new Map<Player, Known>()

const paidIn = (player: Player) => ledgerOf(player).deposits.filter(({ status }) => status === 1)
const paidOut = (player: Player) => ledgerOf(player).withdrawals.filter(({ status }) => status === 2)

// What was before the start is history.
for (const player of allPlayers())
  known.set(player, {
    bet: betsOf(player)[0],
    orders: new WeakSet([...paidIn(player), ...paidOut(player)]),
  })

function newBets(player: Player, last: Bet | undefined) {
  const bets = betsOf(player)
  if (bets[0] === last) return []
  const at = last ? bets.indexOf(last) : -1
  // The last one may have made room for newer ones.
  return bets.slice(0, at < 0 ? bets.length : at).reverse()
}

function lookAt(player: Player) {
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

/** Catches up with what players have done. */
export const look = () => allPlayers().forEach(lookAt)
setInterval(look, 1000).unref()
