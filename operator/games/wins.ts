/*
 * Ranks the greatest wins in a game from two sources: the bets that are still stored, and invented
 * ones from `earlierWins` that fill up the list. `winsIn` merges both, sorts them by one measure
 * and turns the first ten into API rows.
 */
import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import { betsOf, payoutOf } from '../bets'
import { hidden } from '../jackpot/ranking'
import { convert, money } from '../money'
import { bots } from '../bots'
import { allPlayers } from '../players'
import { seededRandom, DAY, timeText } from '../records'
import type { Game } from './catalogue'

const SHOWN = 10
const STAKES = ['0.5', '1', '2', '5', '10', '25']
const MULTIPLES = ['12.5', '24', '36', '48', '60', '85', '120', '150', '210', '340']

/** Invents older wins of made-up players, because only their latest bets are stored. */
function earlierWins(game: Game) {
  // The game's id is the seed, so a game draws the same numbers at each call instead of showing
  // new wins.
  const { next, pick } = seededRandom(game.baseId)
  return Array.from({ length: 2 * SHOWN }, () => {
    const player = pick(bots)
    const currency = player.areaCurrency
    const stake = money(convert(pick(STAKES), 'USD', currency), currency)
    // Counts back from the start of the current UTC day, so times stay put until midnight and then
    // move on by a day. A draw of 0.5 gives twenty days earlier.
    const time = Math.floor(Date.now() / DAY) * DAY - next() * 40 * DAY
    return { player, time, currency, stake, multiple: pick(MULTIPLES) }
  })
}

/** The ten greatest wins in a game, by the amount paid out or by its multiple of the bet. */
export function winsIn(game: Game, by: 'payout' | 'multiple') {
  const kept = allPlayers().flatMap((player) => betsOf(player).filter((bet) => bet.game === game))
  // Payouts are compared in USD, since the bets can be in different currencies.
  const worth = (win: (typeof kept)[number] | ReturnType<typeof earlierWins>[number]) =>
    new Decimal(by === 'payout' ? convert(payoutOf(win), win.currency, 'USD') : win.multiple)
  // Drops losses and bets that only returned the stake: a multiple of exactly 1 is no win.
  return [...kept.filter(({ multiple }) => Number(multiple) > 1), ...earlierWins(game)]
    .sort((a, b) => worth(b).cmp(worth(a)))
    .slice(0, SHOWN)
    .map((win, i) => {
      const isHidden = hidden(win.player) === 1
      return {
        betMoney: win.stake,
        createTime: timeText(win.time),
        currency: win.currency,
        gameId: game.baseId,
        multiple: win.multiple,
        playerId: isHidden ? null : win.player.id,
        playerUsername: isHidden ? null : win.player.username,
        ranking: i + 1,
        updateTime: timeText(win.time),
        waterReward: payoutOf(win),
        waterRewardBase: convert(payoutOf(win), win.currency, 'USD'),
        headImg: accountOf(win.player).headImg,
        vipLevel: win.player.vipLevel,
      }
    })
}
