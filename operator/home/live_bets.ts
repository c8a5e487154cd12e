/*
 * Fills the site's list of recent bets with made-up ones. Loading the module back-dates bets over
 * the last 45 minutes, then a timer adds one every 3.5 seconds. Each bet goes to the front of two
 * lists, the player's own from `betsOf` and the shared `latestBets`, and both are cut to a fixed
 * length.
 */
import { Decimal } from 'decimal.js'
import { type Bet, betsOf, payoutOf } from '../bets'
import { allGames } from '../games/catalogue'
import { convert } from '../money'
import { bots } from '../bots'
import type { Player } from '../players'
import { MINUTE } from '../records'

const KEPT = 300
const STAKES = ['0.2', '0.4', '1', '1', '2', '2', '5', '10', '25', '100']
const WINS = ['0.5', '1.2', '1.5', '1.95', '2', '2.6', '3.4', '5', '8', '12.5', '24', '60', '150']
const casino = allGames.filter(({ kind }) => kind !== 'sports').slice(0, 400)

const pick = <T>(choices: readonly T[]) => choices[Math.floor(Math.random() * choices.length)]!
/** Picks at random, but more often from the front. */
const pickEarly = <T>(choices: readonly T[]) => choices[Math.floor(Math.random() ** 3 * choices.length)]!

function bet(player: Player, time: number): Bet {
  const own = betsOf(player)
  // Counts on from the player's latest bet: an order number ending in 00041 gives 42, written as
  // 00042. This needs the latest bet at index 0; a player without bets starts at 00001.
  const number = Number(own[0]?.orderNo.slice(-5) ?? 0) + 1
  const made: Bet = {
    orderNo: `${player.id}${String(number).padStart(5, '0')}`,
    player,
    game: pickEarly(casino),
    gameType: 1,
    time,
    currency: player.areaCurrency,
    // A round amount, as players choose it.
    stake: new Decimal(convert(pickEarly(STAKES), 'USD', player.areaCurrency))
      .toSignificantDigits(1)
      .toFixed(),
    multiple: Math.random() < 0.55 ? '0' : pickEarly(WINS),
  }
  own.unshift(made)
  // `Math.min` matters, since setting a larger length would leave holes in a short list.
  own.length = Math.min(own.length, KEPT)
  return made
}

/** The bets of all made-up players, the latest first. */
export const latestBets: Bet[] = []
function play(time = Date.now()) {
  latestBets.unshift(bet(pick(bots), time))
  latestBets.length = Math.min(latestBets.length, 1000)
}
// Runs from old to new, because `play` puts each bet in front. A step of 4 seconds gives about 675
// bets.
for (let time = Date.now() - 45 * MINUTE; time < Date.now(); time += 4000) play(time)
for (const player of bots) betsOf(player).sort((a, b) => b.time - a.time)
// The timer passes no argument, so `play` takes the current time. `unref` lets the process end
// although the timer is running.
setInterval(play, 3500).unref()

const dollars = (amount: string, currency: string) => new Decimal(convert(amount, currency, 'USD'))
/**
 * Either limit is enough: a stake of 1 dollar still counts as high if it pays out 60.
 */
export const isHigh = (one: Bet) =>
  dollars(one.stake, one.currency).gte(25) || dollars(payoutOf(one), one.currency).gte(60)
