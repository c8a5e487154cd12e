import type { Call } from '../core'
import { betsOf } from '../bets'
import { gameRow } from '../game_rows'
import { activities, isOver } from '../jackpot/activities'
import type { Player } from '../players'
import { allPlayers } from '../players'
import { seededRandom, DAY, HOUR, pageOf } from '../records'
import { allGames, type Game, gameById } from './catalogue'
import { makers } from './makers'
import { tabs } from './tabs'
import { LIVE_TABLES } from './themes'

/** Whether bets on a game count for a running jackpot. */
export const isInJackpot = (game: Game) =>
  activities.some((activity) => !isOver(activity) && activity.games.includes(game))
tabs.find(({ slug }) => slug === 'jackpot-games')!.holds = isInJackpot

const places = new Map(allGames.map((game, i) => [game, i]))

/** Invents how many players are in a game now: more in popular games, and more in the evening. */
function crowdOn(game: Game) {
  const hour = Date.now() / HOUR
  const evening = 1 + 0.35 * Math.sin(((hour + 2) / 12) * Math.PI)
  const wave = 1 + 0.12 * Math.sin(hour * 5 + game.baseId)
  return Math.round((9600 / (1 + places.get(game)! / 45) + (game.baseId % 37)) * evening * wave)
}

/** A game in the form that the lobby uses. */
export const lobbyRow = (game: Game, isRecommend = false) => ({
  ...gameRow(game),
  sort: places.get(game) ?? 0,
  gameCount: null,
  browsingNumber: String(crowdOn(game)),
  videoGameCode: game.live || null,
  merchantImg: `/operator/makers/${game.maker.slug}.svg`,
  isRecommend,
  isRemark: game.kind !== 'live-casino',
})

const [first] = allPlayers()
first!.more.favourites = [4, 9, 17, 23, 31, 48].map((i) => allGames[i]!.baseId)

/** The ids of the player's favourite games, the newest first. */
export const favouritesOf = (player: Player): number[] => (player.more.favourites ??= [])

export function recentOf(player: Player): Game[] {
  const brought: number[] = player.more.recentGames ?? []
  return [
    ...new Set([...betsOf(player).map(({ game }) => game), ...brought.flatMap((id) => gameById(id) ?? [])]),
  ].filter((game) => places.has(game))
}

/** Games that the player may like, in a new order every day. */
export function recommendedFor(player: Player | null): Game[] {
  const { next } = seededRandom((player?.id ?? 0) + Math.floor(Date.now() / DAY))
  const own = new Set(player && recentOf(player).map(({ plan }) => plan.motif))
  return allGames
    .slice(18, 700)
    .map((game) => ({ game, order: next() - (own.has(game.plan.motif) ? 0.4 : 0) }))
    .sort((a, b) => a.order - b.order)
    .map(({ game }) => game)
}

interface Wanted {
  /** A list of tags, or one tag as a text. */
  tagSlugs?: string[] | string
  tagSlug?: string
  gameMerchantIds?: string[]
  videoGameCode?: string
  searchTerms?: string
  gameIds?: number[]
  gameTypeIds?: number[]
}

export function gamesFor(wanted: Wanted, games: readonly Game[] = allGames): Game[] {
  const slugs = [wanted.tagSlugs, wanted.tagSlug].flat().filter(Boolean)
  // Links can contain the title of a tag instead: "Live Casino" for "live-casino".
  const tags = slugs.map((slug) =>
    slug!
      .trim()
      .toLowerCase()
      .replace(/[\s_]+/g, '-'),
  )
  const categories = tabs.filter(({ slug }) => tags.includes(slug))
  const makerIds = wanted.gameMerchantIds ?? []
  const ids = wanted.gameIds ?? wanted.gameTypeIds ?? []
  const words = wanted.searchTerms?.trim().toLowerCase() ?? ''
  return games.filter(
    (game) =>
      (!tags.length || categories.some(({ holds }) => holds(game))) &&
      (!makerIds.length || makerIds.includes(game.maker.id)) &&
      (!ids.length || ids.includes(game.baseId)) &&
      (!wanted.videoGameCode || game.live === wanted.videoGameCode) &&
      (!words || game.name.toLowerCase().includes(words) || game.maker.name.toLowerCase().includes(words)),
  )
}

const counts = (games: Game[]) => {
  const count = new Map<string, number>()
  for (const { maker } of games) count.set(maker.id, (count.get(maker.id) ?? 0) + 1)
  return count
}

export function makerRows(games: Game[]) {
  const count = counts(games)
  return makers.map(({ id, name, slug }) => ({
    gameMerchantId: id,
    gameMerchantName: name,
    gameMerchantSlug: slug,
    gameMerchantUrl: `/gameMakerLogo/${slug}-light.png`,
    gameCount: count.get(id) ?? 0,
  }))
}

/** A page of games, with the numbers for the provider filter and the keys of the live tables. */
export function gamePage({ body, player }: Call) {
  const isOpen = !body.tagSlugs?.length && !body.gameMerchantIds?.length && !body.gameIds?.length
  const recommended = isOpen && body.type === 2 ? recommendedFor(player) : []
  const games = gamesFor(body, [...new Set([...recommended, ...allGames])])
  return {
    ...rowsPage(games, body),
    otherData: body.tagSlugs?.includes('live-casino') ? Object.keys(LIVE_TABLES) : null,
    // How many games each provider has under the other filters.
    playerData: Object.fromEntries(counts(gamesFor({ ...body, gameMerchantIds: [] }))),
  }
}

export function rowsPage(games: Game[], body: Call['body']) {
  const page = pageOf(games, body)
  return { ...page, records: page.records.map((game) => lobbyRow(game)) }
}
