import { sane } from '@/common/texts/sane_text'
import { id, integer, list, of, record, text } from '@/kernel/record'

export class Statistics extends record({
  totalBets: integer,
  totalWagered: text,
  totalWins: integer,
  currency: text,
}) {}

const game = {
  browsingNumber: text,
  gameIcon: text,
  gameId: integer,
  gameImg: text,
  gameMerchantId: text,
  gameMerchantName: text,
  gameName: text,
  gameSlug: text,
  killRate: text,
  gameConfig: text,
  status: integer,
}

export class MostPlayedGames extends record(game) {
  /** Whether the game is one of the player's favourites. */
  isCollect = false
}

export class Favourites extends record(game) {
  isCollect = true
}

/**
 * A player's public profile. The data about the player and the data about his games come from two different requests.
 */
export class PersonalCenterEntity extends record({
  biggest: list(id),
  favourites: list(of(Favourites)),
  headImg: text,
  luckiest: list(id),
  mostPlayedGames: list(of(MostPlayedGames)),
  playerId: integer,
  statistics: of(Statistics),
  userName: sane(text),
  vipLevel: integer,
  areaCode: text,
  experience: text,
  nextLevelValue: text,
  currentLevelValue: text,
}) {}
