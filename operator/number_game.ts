import { Decimal } from 'decimal.js'
import type { Bet } from './bets'
import { convert } from './money'
import { allPlayers, type Player } from './players'
import { seededRandom, HOUR } from './records'

/** A bet on the operator's own game, which draws a number from 0 to 9 every 1, 3, 5 or 10 minutes (`index` 1 to 4). */
export interface NumberBet extends Omit<Bet, 'game'> {
  game: typeof numberGame
  index: number
  choice: number
  drawn: number
}

export const numberGame = { baseId: 9001, name: 'KX Go', slug: 'kx-varez-web' }

/** Values of `choice` beyond the numbers 0 to 9. */
const [GREEN, VIOLET, RED, BIG, SMALL] = [10, 11, 12, 13, 14]

/** What a choice pays out, as a multiple of the stake. */
function multipleOf(choice: number, drawn: number) {
  const isGreen = drawn % 2 === 1
  const isViolet = drawn % 5 === 0
  if (choice === GREEN || choice === RED) return isGreen === (choice === GREEN) ? (isViolet ? 1.5 : 2) : 0
  if (choice === VIOLET) return isViolet ? 4.5 : 0
  if (choice === BIG || choice === SMALL) return drawn >= 5 === (choice === BIG) ? 2 : 0
  return choice === drawn ? 9 : 0
}

/** The demo player has some sample bets, all others have none. */
export const numberBetsOf = (player: Player): NumberBet[] =>
  (player.more.numberBets ??= player === allPlayers()[0] ? sample(player) : [])

function sample(player: Player): NumberBet[] {
  const { between, pick } = seededRandom(31)
  const currency = player.areaCurrency
  return Array.from({ length: 12 }, (_, i) => {
    const [choice, drawn] = [pick([GREEN, VIOLET, RED, BIG, SMALL, between(0, 9)]), between(0, 9)]
    return {
      orderNo: `${player.id}${90_000 + i}`,
      player,
      game: numberGame,
      gameType: 1,
      time: Date.now() - (i * 5 + 1) * HOUR,
      currency,
      stake: new Decimal(convert(pick([1, 2, 5]), 'USD', currency)).toSignificantDigits(1).toFixed(),
      multiple: new Decimal(multipleOf(choice, drawn)).toFixed(),
      index: between(1, 4),
      choice,
      drawn,
    }
  })
}
