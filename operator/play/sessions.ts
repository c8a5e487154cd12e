import { randomBytes } from 'node:crypto'
import { Decimal } from 'decimal.js'
import { betsOf } from '../bets'
import { Refusal } from '../core'
import type { Game } from '../games/catalogue'
import { book, convert, money, walletOf } from '../money'
import type { Player } from '../players'
import { ledgerOf } from '../wallet/ledger'
import { LINES, spin } from './reels'

const STAKES = ['0.2', '0.5', '1', '2', '5', '10', '25', '50']
const PLAY_MONEY = '200'

interface Round {
  round: number
  reels: number[][]
  wins: { line: number; pay: number }[]
  won: string
  /** The balance after the bet, while the reels still turn, and after the win. */
  staked: string
  balance: string
}

interface Session {
  game: Game
  /** The player who bets. In a demo, a nameless one with play money. */
  player: Player
  isDemo: boolean
  /** The currency in which the game shows amounts, and that of the wallet it uses. */
  currency: string
  walletCurrency: string
  last?: Round
}

const launches = new Map<string, Session>()
const sessions = new Map<string, Session>()

/** Converts dollars into a round amount of another currency. */
const roundSum = (dollars: string, currency: string) =>
  new Decimal(convert(dollars, 'USD', currency)).toSignificantDigits(1).toFixed()

function withPlayMoney(currency: string) {
  const nobody = { wallets: [] } as unknown as Player
  walletOf(nobody, currency).wallet = roundSum(PLAY_MONEY, currency)
  return nobody
}

/** Prepares a game for a player, or a demo for a guest. The returned id starts it once. */
export function launch(game: Game, player: Player | null, currency: string, walletCurrency: string) {
  const id = randomBytes(16).toString('hex')
  launches.set(id, {
    game,
    player: player ?? withPlayMoney(currency),
    isDemo: !player,
    currency,
    walletCurrency: player ? walletCurrency : currency,
  })
  return id
}

export const balanceOf = ({ player, currency, walletCurrency }: Session) =>
  convert(walletOf(player, walletCurrency).wallet, walletCurrency, currency)

const betsIn = (currency: string) => STAKES.map((dollars) => roundSum(dollars, currency))

export function start(id: string) {
  const session = launches.get(id)
  if (!session) throw new Refusal(401, 'This session has ended. Please open the game again.')
  launches.delete(id)
  const key = randomBytes(16).toString('hex')
  sessions.set(key, session)
  const { currency, isDemo, game } = session
  return {
    key,
    currency,
    isDemo,
    balance: balanceOf(session),
    bets: betsIn(currency),
    returns: new Decimal(100).minus(game.edge).toFixed(),
  }
}

export function sessionOf(key: string) {
  const session = sessions.get(key)
  if (!session) throw new Refusal(401, 'This session has ended. Please open the game again.')
  return session
}

export function play(key: string, round: number, bet: string): Round {
  const session = sessionOf(key)
  // The phone repeats a round if it has missed the answer.
  if (session.last?.round === round) return session.last
  const { game, player, isDemo, currency, walletCurrency } = session
  if (!betsIn(currency).includes(bet)) throw new Refusal(500, 'This bet is not possible')

  if (isDemo && new Decimal(balanceOf(session)).lt(bet)) session.player = withPlayMoney(currency)
  const stake = convert(bet, currency, walletCurrency)
  book(session.player, walletCurrency, `-${stake}`)
  const staked = balanceOf(session)

  const { reels, wins } = spin(Number(game.edge))
  const multiple = new Decimal(wins.reduce((sum, { pay }) => sum + pay, 0)).div(LINES.length)
  book(session.player, walletCurrency, money(multiple.times(stake), walletCurrency))
  if (!isDemo) record(player, game, walletCurrency, stake, multiple.toFixed())

  const won = money(multiple.times(bet), currency)
  return (session.last = { round, reels, wins, won, staked, balance: balanceOf(session) })
}

/** Adds a round to the player's bets. It also counts towards what he must bet before a withdrawal. */
export function record(player: Player, game: Game, currency: string, stake: string, multiple: string) {
  const bets = betsOf(player)
  const number = Number(bets[0]?.orderNo.slice(-5) ?? 0) + 1
  bets.unshift({
    orderNo: `${player.id}${String(number).padStart(5, '0')}`,
    player,
    game,
    gameType: game.kind === 'sports' ? 2 : 1,
    time: Date.now(),
    // In the player's own currency, so that all his bets can be added up.
    currency: player.areaCurrency,
    stake: convert(stake, currency, player.areaCurrency),
    multiple,
  })

  const owed = ledgerOf(player).turnover.findLast(
    (one) =>
      one.currency === currency &&
      !one.expired &&
      new Decimal(one.played).lt(new Decimal(one.amount).times(one.multiple)),
  )
  if (owed) owed.played = new Decimal(owed.played).plus(stake).toFixed()
}
