import type { Game } from './games/catalogue'

export const pictureOf = ({ slug }: Game) => `/operator/games/${slug}.svg`

/** A game in the form that the API's lists of games use. */
export const gameRow = (game: Game) => ({
  baseId: game.baseId,
  gameCode: String(game.baseId),
  gameConfig: JSON.stringify({ model: game.hasDemo ? 2 : 1 }),
  gameMerchantId: game.maker.id,
  gameMerchantName: game.maker.name,
  gameName: game.name,
  icon: pictureOf(game),
  img: pictureOf(game),
  killRate: game.edge,
  slug: game.slug,
  status: game.underMaintenance ? 2 : 1,
})
