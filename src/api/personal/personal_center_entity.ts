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
  /** The house edge in percent. */
  killRate: text,
  /** JSON; its "model" is 2 when the game offers a demo. */
  gameConfig: text,
  /** 2: under maintenance. */
  status: integer,
}

export class MostPlayedGames extends record(game) {
  model: string | null = null
  isCollect = false
  /** Its actions are shown. */
  isOpen = false
}

export class Favourites extends record(game) {
  model: string | null = null
  isCollect = true
  isOpen = false
}

/** A player's public profile; one call answers with the person, another with the games. */
export class PersonalCenterEntity extends record({
  biggest: list(id),
  favourites: list(of(Favourites)),
  headImg: text,
  luckiest: list(id),
  mostPlayedGames: list(of(MostPlayedGames)),
  playerId: integer,
  statistics: of(Statistics),
  userName: text,
  vipLevel: integer,
  areaCode: text,
  experience: text,
  nextLevelValue: text,
  currentLevelValue: text,
}) {}
