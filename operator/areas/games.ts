import { type Call, loggedIn, Page, Refusal, serve } from '../core'
import { pictureOf } from '../game_rows'
import { gameById, gameBySlug } from '../games/catalogue'
import { cover } from '../games/covers/cover'
import {
  favouritesOf,
  gamePage,
  gamesFor,
  isInJackpot,
  lobbyRow,
  makerRows,
  recentOf,
  recommendedFor,
  rowsPage,
} from '../games/lists'
import { makers } from '../games/makers'
import { makerCover, mark } from '../games/marks'
import { picture } from '../games/pictures'
import { textIn, tabs } from '../games/tabs'
import { winsIn } from '../games/wins'
import { LINES, PAYS } from '../play/reels'

const WORLDWIDE = ['PHP', 'USD', 'EUR', 'INR', 'BRL', 'IDR', 'VND', 'THB', 'MXN']

const wins =
  (by: Parameters<typeof winsIn>[1]) =>
  ({ params }: Call) => {
    const game = gameById(Number(params.id))
    return game ? winsIn(game, by) : []
  }

function gameOf({ body }: Call) {
  const game = gameById(Number(body.gameId))
  if (!game) throw new Refusal(500, 'This game does not exist')
  return game
}

/** Games, providers and tags that match a search. */
function search({ body }: Call) {
  const games = gamesFor(body)
  const words = String(body.searchTerms ?? '')
    .trim()
    .toLowerCase()
  const merchantList = makerRows(gamesFor({})).filter(
    ({ gameMerchantName }) => words && gameMerchantName.toLowerCase().includes(words),
  )
  const tags = tabs.filter(
    ({ slug, names }) =>
      words && (slug.includes(words) || names.some(({ text }) => text.toLowerCase().includes(words))),
  )
  return {
    game: games.length
      ? [
          {
            gameRecommendationsAlgorithmVO: rowsPage(games, { size: 60, ...body }).records,
            gameCount: games.length,
          },
        ]
      : [],
    merchant: merchantList.length ? [{ merchantCount: merchantList.length, merchantList }] : [],
    tag: tags.length
      ? [
          {
            tabCount: tags.length,
            gameSearchTagDataVOS: tags.map(({ id, slug }) => {
              const tagged = gamesFor({ tagSlug: slug })
              return {
                tagId: id,
                tabSlug: slug,
                gameImgs: tagged.slice(0, 6).map(pictureOf).join(),
                gameCount: tagged.length,
              }
            }),
          },
        ]
      : [],
  }
}

serve({
  // Tiles are 114 pixels wide in the design. Phones have up to three real pixels for each.
  'GET /operator/games/:slug.svg': async ({ params }) => {
    const game = gameBySlug(params.slug!)
    if (!game) throw new Refusal(404, 'Not found')
    return picture(cover(game.plan), 342)
  },
  'GET /operator/makers/:slug.svg': async ({ params }) => {
    const maker = makers.find(({ slug }) => slug === params.slug)
    if (!maker) throw new Refusal(404, 'Not found')
    return picture(makerCover(maker), 342)
  },
  'GET /gameMakerLogo/:file': async ({ params }) => {
    const [, slug, theme] = /^(.*)-(light|dark)\.png$/.exec(params.file!) ?? []
    const maker = makers.find((one) => one.slug === slug)
    if (!maker) throw new Refusal(404, 'Not found')
    return picture(mark(maker, theme === 'dark'), 240)
  },

  'POST /api/web/game/getGameInfoPage': gamePage,
  'POST /api/web/game/getGameSearchData': search,
  'POST /api/web/game/getGameCountByMerchantIds': ({ body }) => makerRows(gamesFor(body)),
  'POST /api/web/game/merchantList': () => makerRows(gamesFor({})),
  'POST /api/web/game/gameHotPage': ({ body }) => rowsPage(gamesFor({}), body),
  'POST /api/web/game/getGameRecentPage': ({ player }) => {
    const recent = player ? recentOf(player).slice(0, 18) : []
    const others = recommendedFor(player).slice(0, 18 - recent.length)
    return [...recent.map((game) => lobbyRow(game)), ...others.map((game) => lobbyRow(game, true))]
  },
  'POST /api/web/searchHotWords/getConfigSearchHotWords': () => {
    const words = ['Dragon', 'Cherries', 'Roulette', 'Pirate', 'Gems', 'Fishing', 'Lucky', 'Tiger']
    const keys = ['One', 'Two', 'Three', 'Four', 'Five', 'Six', 'Seven', 'Eight']
    return {
      content: [JSON.stringify([Object.fromEntries(keys.map((key, i) => [`hotWords${key}`, words[i]]))])],
    }
  },

  'POST /api/web/game/gameDetail/:slug': ({ params, headers }) => {
    const game = gameBySlug(params.slug!)
    if (!game) return { baseId: 0 }
    return {
      ...lobbyRow(game),
      gameFlags: null,
      gameMerchantSlug: game.maker.slug,
      tags: tabs
        .filter(({ holds }) => holds(game))
        .map(({ slug, names }) => ({
          isMenu: true,
          slug,
          type: 1,
          nameList: [{ language: headers.language, name: textIn(names, headers.language) }],
        })),
    }
  },
  'POST /api/web/game/getGameRemark': ({ query }) => {
    const game = gameById(Number(query.get('baseId')))
    if (!game) throw new Refusal(500, 'This game does not exist')
    return `<p><b>${game.name}</b> by ${game.maker.name}</p>
      <p>Three reels, three rows and ${LINES.length} lines that pay from left to right. Choose your bet and spin: it is spread evenly over all lines.</p>
      <ul>
        <li>Three equal symbols on a line pay from ${PAYS.at(-1)} to ${PAYS[0]} times what lies on it.</li>
        <li>The first symbol of the table is wild and stands for any other.</li>
        <li>Wins on several lines are added up.</li>
      </ul>
      <p>In the long run the game returns ${(100 - Number(game.edge)).toFixed(2)} % of all bets to its players. A round that has begun is paid even when the connection is lost.</p>`
  },
  'POST /api/web/playerCardStatistics/game-biggest/:id': wins('payout'),
  'POST /api/web/playerCardStatistics/game-trophies/:id': wins('multiple'),
  'POST /api/web/tripartiteGame/gameConfig': (call) => ({
    currencyList: gameOf(call).maker.id === 'TZ' ? ['PHP'] : WORLDWIDE,
  }),
  'POST /api/web/tripartiteGame/gameStatusCheck': (call) => {
    if (gameOf(call).underMaintenance) throw new Refusal(500, 'This game is under maintenance')
  },
  'POST /api/web/activity/jackpot/gameExistsActivity': (call) => isInJackpot(gameOf(call)),
  'POST /api/web/tripartite/selectTripartiteGameConfig': () => [
    { sort: 1, tripartiteName: 'BTI Sport' },
    { sort: 2, tripartiteName: 'Digitain Sport' },
  ],

  'POST /api/web/player/getGameIds': (call) => favouritesOf(loggedIn(call)),
  'POST /api/web/player/getPlayerGameStatus': (call) =>
    favouritesOf(loggedIn(call)).includes(gameOf(call).baseId),
  'POST /api/web/player/findCollect': (call) =>
    rowsPage(
      favouritesOf(loggedIn(call)).flatMap((id) => gameById(id) ?? []),
      call.body,
    ),
  'POST /api/web/player/findRecent': (call) => rowsPage(recentOf(loggedIn(call)), call.body),
  'POST /api/web/player/addRecent': (call) => {
    const { more } = loggedIn(call)
    more.recentGames = [...new Set([...call.body.gameIds.toReversed(), ...(more.recentGames ?? [])])]
  },
  'POST /api/web/player/enableCollect': (call) => {
    const player = loggedIn(call)
    const { baseId } = gameOf(call)
    const others = favouritesOf(player).filter((id) => id !== baseId)
    player.more.favourites = call.body.status === 1 ? [baseId, ...others] : others
    // The app recognises success by this message.
    return new Page('application/json', '{"code":0,"message":"success","traceId":null,"data":null}')
  },
})
