/*
 * Keeps the bets of each player and turns them into rows for display. A player's list is made on
 * first use, with sample bets for the first player and the bots, and is then stored on the player,
 * so later calls see the same array. Bets on the number game live elsewhere and are merged in only
 * for the full history, where lookups by order number also search. Amounts stay decimal text
 * throughout, and payouts are worked out from stake and multiple when needed.
 */
import { Decimal } from 'decimal.js'
import { pictureOf } from './game_rows'
import { allGames, type Game } from './games/catalogue'
import { convert, money } from './money'
import { type NumberBet, numberBetsOf } from './number_game'
import { bots } from './bots'
import { allPlayers, playerById, type Player } from './players'
import { seededRandom, MINUTE, timeText } from './records'

export interface Bet {
  orderNo: string
  player: Player
  game: Game
  /** 1 casino, 2 sports. */
  gameType: 1 | 2
  time: number
  currency: string
  stake: string
  /** What a win pays out, as a multiple of the stake; 0 for a loss. */
  multiple: string
}

/**
 * Some of these are below 1, so a bet can pay something and still lose money.
 */
const MULTIPLES = ['0.4', '0.8', '1.2', '1.5', '1.95', '2', '2.4', '3.6', '5', '8.5', '15', '42']

/**
 * Five digits follow the id: player 12 and bet 7 give 1200007. betNumbered cuts off exactly five,
 * so a count above 99999 would break the lookup.
 */
const numberOf = (player: Player, i: number) => `${player.id}${String(i).padStart(5, '0')}`

/** A player's bets, the newest first, without those on the number game. New players have none. */
export function betsOf(player: Player): Bet[] {
  // Callers get the stored array itself, so inserting into it changes the player's history. An
  // empty list is stored as well.
  return (player.more.bets ??= sample(player))
}

function sample(player: Player): Bet[] {
  const isFirst = player === allPlayers()[0]
  if (!isFirst && !bots.includes(player)) return []
  const { next, pick, between } = seededRandom(player.id)
  const count = isFirst ? 214 : between(20, 90)
  const sports = allGames.filter(({ kind }) => kind === 'sports')
  const casino = allGames.filter(({ kind }) => kind !== 'sports').slice(0, 60)
  // Most bets are on these five games.
  const usual = Array.from({ length: 5 }, () => pick(casino))
  // The 1 is listed twice, which doubles its chance of being picked.
  const stakes = ['0.2', '0.5', '1', '1', '2', '5', '10'].map((dollars) =>
    money(convert(dollars, 'USD', player.areaCurrency), player.areaCurrency),
  )
  let time = Date.now() - between(6, 200) * MINUTE
  return Array.from({ length: count }, (_, i) => {
    // Time only moves back, which keeps the newest bet first. Every ninth step may be a long gap
    // of up to 900 minutes.
    time -= between(2, i % 9 ? 40 : 900) * MINUTE
    const isSport = sports.length > 0 && next() < 0.2
    return {
      orderNo: numberOf(player, count - i),
      player,
      game: isSport ? pick(sports) : next() < 0.7 ? pick(usual) : pick(casino),
      gameType: isSport ? 2 : 1,
      time,
      currency: player.areaCurrency,
      stake: pick(stakes),
      multiple: next() < 0.56 ? '0' : pick(MULTIPLES),
    }
  })
}

/** All bets of a player, the newest first, with those on the number game. */
export const historyOf = (player: Player): (Bet | NumberBet)[] =>
  [...betsOf(player), ...numberBetsOf(player)].sort((a, b) => b.time - a.time)

/** Finds a bet by its number, which begins with the id of its player. */
export function betNumbered(orderNo: string) {
  // The id is needed first because bets are stored by player and there is no index of order
  // numbers.
  const player = playerById(Number(orderNo.slice(0, -5)))
  return (player && historyOf(player).find((bet) => bet.orderNo === orderNo)) ?? null
}

/**
 * The stake is part of the payout: 10 at 1.95 pays 19.5, a net win of 9.5, while 10 at 0.4 pays 4
 * and loses 6.
 */
export const payoutOf = ({ stake, multiple, currency }: Pick<Bet, 'stake' | 'multiple' | 'currency'>) =>
  money(new Decimal(stake).times(multiple), currency)

export function betRow(bet: Bet | NumberBet) {
  const { player, game, time, currency, stake } = bet
  // Only bets on the number game have this field. The check also narrows the type, so index,
  // choice and drawn can be read below.
  const isDrawn = 'drawn' in bet
  const picture = isDrawn ? null : pictureOf(bet.game)
  return {
    orderNo: bet.orderNo,
    gameNo: `${game.baseId}-${timeText(time).replace(/\D/g, '').slice(4)}`,
    playerId: player.id,
    tid: 10,
    channel: 1000,
    username: player.username,
    hide: player.more.privacy?.hideStatus === 0 ? 1 : 0,
    currency,
    gameId: game.baseId,
    gameName: game.name,
    gameType: bet.gameType,
    icon: picture,
    betTimeLong: time,
    settleTimeLong: time + MINUTE / 2,
    betMoney: stake,
    totalWinLoss: new Decimal(payoutOf(bet)).minus(stake).toFixed(),
    waterReward: payoutOf(bet),
    multiple: bet.multiple,
    vipLevel: player.vipLevel,
    slug: game.slug,
    betInfo: isDrawn
      ? JSON.stringify({ index: bet.index, currency, betCoins: stake, poolId: bet.choice })
      : null,
    betResult: isDrawn ? JSON.stringify({ numberId: bet.drawn }) : null,
    img: picture,
  }
}
