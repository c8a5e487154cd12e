import { addNotice } from '../home/inbox'
import { allPlayers, type Player } from '../players'
import { push } from '../push'
import { emptyLedger, type Ledger } from './entries'
import { sampleLedger } from './sample'

/** Everything that has happened in a player's wallets, the newest first. */
export const ledgerOf = (player: Player): Ledger =>
  (player.more.ledger ??= player === allPlayers()[0] ? sampleLedger(player) : emptyLedger())

/** Notifies a player: pushes to all his phones, and adds the notice to his inbox. */
export function notify(player: Player, type: string, data: unknown) {
  addNotice(player, type, data)
  push('notify', { type, data }, (client) => client.playerId === player.id)
}
export const balanceChanged = (player: Player) =>
  push('push_balance_coins', null, (client) => client.playerId === player.id)
