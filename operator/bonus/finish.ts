/*
 * Brings a player to the point where a bonus of a given kind is earned, by changing the state that
 * the bonus depends on. Nothing is paid here: the reward still has to be claimed.
 */
import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import { betsOf } from '../bets'
import { Refusal } from '../core'
import { allGames } from '../games/catalogue'
import { convert } from '../money'
import type { Player } from '../players'
import { DAY } from '../records'
import { deposit } from '../refer/life'
import { TARGET, wheelOf } from '../turntable/wheel'
import { gain, missingIn } from '../vip/levels'
import { round } from '../wallet/channels'
import { offerRescue } from './rescue'
import { stateOf } from './state'
import { Kind } from './terms'

/** Adds a lost bet, as if the player had made it yesterday. */
function playYesterday(player: Player) {
  // This is the stored list, so the splice below adds the bet for good.
  const bets = betsOf(player)
  const time = Date.now() - DAY
  const { areaCurrency: currency } = player
  // The first older bet marks the place that keeps the newest first. Without one, the bet goes to
  // the end.
  const at = bets.findIndex((bet) => bet.time < time)
  bets.splice(at < 0 ? bets.length : at, 0, {
    orderNo: `${player.id}00000`,
    player,
    game: allGames[0]!,
    gameType: 1,
    time,
    currency,
    stake: convert(100, 'USD', currency),
    multiple: '0',
  })
}

/** How a player earns each kind of bonus. */
const ACTIONS: Partial<Record<Kind, (player: Player) => unknown>> = {
  [Kind.vip]: (player) => gain(player, missingIn(player)),
  [Kind.cashback]: playYesterday,
  [Kind.deposit]: (player) => deposit(player, Number(round(20, 'PHP'))),
  [Kind.firstDeposit](player) {
    const locked = player.wallets.find(({ lockWallet }) => Number(lockWallet))
    if (!locked) throw new Refusal(500, 'There is nothing to unlock before the first deposit')
    // Far more than needed, which is fine because firstDepositOf caps it: 50.5 locked gives 5050
    // against the 505 required.
    stateOf(player).played = new Decimal(locked.lockWallet).times(100).toFixed()
  },
  [Kind.rescue]: (player) => offerRescue(player),
  [Kind.wheel]: (player) => (wheelOf(player).amount = TARGET),
  [Kind.phone]: (player) => (accountOf(player).verifyMobile = 1),
  [Kind.email]: (player) => (accountOf(player).verifyEmail = 1),
}

export function finish(player: Player, kind: Kind) {
  // Kinds without an entry are refused, since the table is partial.
  const deed = ACTIONS[kind]
  if (!deed) throw new Refusal(500, `No deed earns a bonus of kind ${kind}`)
  deed(player)
}
