/*
 * Takes bets on the simulated matches and shows them on a board with the balance and scores. A bet
 * is paid from the wallet at once and kept as a slip, and a timer settles it when the match ends.
 * Only then is it added to the player's bets and turnover. The session key leads to the player,
 * game and currencies at each step.
 */
import { Decimal } from 'decimal.js'
import { WalletCurrency } from '../../src/common/amounts/wallet_currency'
import { amountFrom, book, convert, money } from '../money'
import { Refusal } from '../core'
import { hueOf, LASTS, matchesNow, matchOf, scoreOf, type Sport } from './matches'
import { balanceOf, record, sessionOf } from './sessions'

interface Slip {
  /** Chosen by the phone. If it misses the answer, it sends the bet again with the same id. */
  id: string
  match: number
  choice: number
  /**
   * Taken from the match when the bet is placed, not from what the phone sent.
   */
  odds: string
  stake: string
  /**
   * Missing until the match has ended, then the payout in the game's currency, or 0 for a lost
   * bet.
   */
  won?: string
}

/** The bets of each player with each provider. They are still there when he comes back. */
const slips = new Map<string, Slip[]>()
function slipsOf(key: string) {
  const { player, game } = sessionOf(key)
  const owner = `${player.id} ${game.slug}`
  if (!slips.has(owner)) slips.set(owner, [])
  return slips.get(owner)!
}

const sportOf = (key: string): Sport =>
  sessionOf(key).game.plan.motif === 'basketball' ? 'basketball' : 'football'

export function board(key: string) {
  const sport = sportOf(key)
  const now = Date.now()
  return {
    balance: balanceOf(sessionOf(key)),
    sign: WalletCurrency.currency(sessionOf(key).currency),
    matches: matchesNow(sport, now).map((match) => ({
      id: match.id,
      home: match.home,
      away: match.away,
      hues: [match.home, match.away].map((team) => hueOf(sport, team)),
      odds: match.odds,
      startsIn: match.start - now,
      lasts: LASTS,
      score: scoreOf(match, now),
    })),
    slips: slipsOf(key).map((slip) => {
      const { home, away, odds } = matchOf(sport, slip.match)
      return { ...slip, home, away, odds }
    }),
  }
}

export function bet(key: string, { id, match: number, choice, stake: sent }: Slip) {
  const own = slipsOf(key)
  // Comes before all other checks, so that a bet repeated after the kick-off gets the board
  // instead of a refusal.
  if (own.some((slip) => slip.id === id)) return board(key)
  const sport = sportOf(key)
  const { player, currency, walletCurrency } = sessionOf(key)
  const match = matchesNow(sport).find((one) => one.id === number)
  // Also refuses a choice without odds, such as 2 in basketball, which has only 0 and 1.
  const odds = match?.odds[choice]
  if (!match || !odds || match.start <= Date.now()) throw new Refusal(500, 'This match has begun')

  const stake = amountFrom(sent)
  // Throws if the balance is too low, so it must come before the slip is stored and its timer set.
  book(player, walletCurrency, `-${convert(stake, currency, walletCurrency)}`)
  const slip: Slip = { id, match: number, choice, odds, stake }
  own.unshift(slip)
  // The timer doesn't keep the process running by itself.
  setTimeout(() => settle(key, slip, match.outcome), match.start + LASTS - Date.now()).unref()
  return board(key)
}

/** Pays a bet at the end of its match, also if the player has left by then. */
function settle(key: string, slip: Slip, outcome: number) {
  const { player, game, currency, walletCurrency } = sessionOf(key)
  // The odds include the stake: 100 at 1.90 pays back 190.
  const multiple = slip.choice === outcome ? slip.odds : '0'
  const stake = convert(slip.stake, currency, walletCurrency)
  book(player, walletCurrency, money(new Decimal(stake).times(multiple), walletCurrency))
  record(player, game, walletCurrency, stake, multiple)
  slip.won = money(new Decimal(slip.stake).times(multiple), currency)
}
