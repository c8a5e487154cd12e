import { addNotice } from '../home/inbox'
import { allPlayers, type Player } from '../players'
import { push } from '../push'
import { emptyLedger, type Ledger } from './entries'
import { aMonthOf } from './sample'

/** Everything that has happened in a player's wallets, the newest first. */
export const ledgerOf = (player: Player): Ledger =>
  (player.more.ledger ??= player === allPlayers()[0] ? aMonthOf(player) : emptyLedger())

/** Tells a player of something, on every phone that is logged in, and among the notifications. */
export function notify(player: Player, type: string, data: unknown) {
  addNotice(player, type, data)
  push('notify', { type, data }, (line) => line.player === player.id)
}
export const balanceChanged = (player: Player) =>
  push('push_balance_coins', null, (line) => line.player === player.id)
