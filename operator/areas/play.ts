/*
 * Opens games and serves what they need while they run. `login` checks whether the game and the
 * player allow a start, then returns an address with a session from `launch`. The game hands that
 * session to `play/start`, and the later calls for balance, board, bets and spins name a `key`
 * instead. Sportsbooks and other games share these routes but get different pages.
 */
import { isLockedGame } from '../bonus/first_deposit'
import { type Call, loggedIn, Page, Refusal, serve } from '../core'
import { type Game, gameById, gameBySlug, sportsbooks } from '../games/catalogue'
import { picture } from '../games/pictures'
import { isCrypto } from '../money'
import gamePage from '../play/game.html?raw'
import { scene, symbols, title } from '../play/pictures'
import { balanceOf, launch, play, sessionOf, start } from '../play/sessions'
import { LINES, PAYS } from '../play/reels'
import { bet, board } from '../play/sportsbook'
import sportsPage from '../play/sportsbook.html?raw'
import { textsOf } from '../texts'
import { languageOf, page } from '../web_page'

/** Returns the address of a game. It works once. */
function login(call: Call) {
  const { isTestPlay, gameCurrency, walletCurrency } = call.body
  const game = gameById(Number(call.body.gameId))
  if (!game) throw new Refusal(10030008, 'Game not found')
  if (game.underMaintenance) throw new Refusal(10030009, 'The game is under maintenance')
  // Games of the maker `TZ` are played in PHP alone. The others take any currency that is not a
  // coin, so USDT is refused for both.
  if (game.maker.id === 'TZ' ? gameCurrency !== 'PHP' : isCrypto(gameCurrency))
    throw new Refusal(10030003, 'Please try to switch your fiat currency')
  // A test play needs no login and has no player, so the checks for blocked accounts and locked
  // games are passed over.
  const player = isTestPlay ? null : loggedIn(call)
  if (player?.status) throw new Refusal(10041008, 'This account is blocked')
  // Goes by the wallet that pays, which can differ from the currency shown in the game.
  if (player && isLockedGame(player, game.baseId, walletCurrency))
    throw new Refusal(10042002, 'This game is temporarily unavailable until your bonus is unlocked')
  // Comes after all refusals, so that no session is made for a game that will not open.
  const session = launch(game, player, gameCurrency, walletCurrency)
  return {
    currencyList: [gameCurrency],
    model: game.hasDemo ? 2 : 1,
    url: `http://${call.headers.host}/operator/play/${game.slug}/?session=${session}&lang=${String(call.headers.language)}`,
  }
}

/**
 * Makes a route's handler out of a drawing function, so that symbols, scene and title share the
 * lookup and the 404 and differ only in drawing and width.
 */
const drawn =
  (draw: (game: Game) => string, width: number) =>
  ({ params }: Call) => {
    const game = gameBySlug(params.slug!)
    if (!game) throw new Refusal(404, 'Not found')
    return picture(draw(game), width)
  }

serve({
  'POST /api/web/tripartiteGame/login': login,

  'GET /operator/play/:slug/': (call) => {
    const isSports = sportsbooks.some(({ slug }) => slug === call.params.slug)
    // All games other than sportsbooks get the same page, so the slug is not checked here. An
    // unknown one meets its 404 when its pictures are asked for.
    if (!isSports) return new Page('text/html; charset=utf-8', gamePage)
    const language = languageOf(call)
    const texts = JSON.stringify(textsOf('sports', language))
    // The texts go in front of the page, because its scripts can use `texts` only once this script
    // has run.
    return page('Sports', '', `<script>const texts = ${texts}</script>${sportsPage}`, { language })
  },
  'GET /operator/play/:slug/symbols': drawn(symbols, 240),
  'GET /operator/play/:slug/scene': drawn(scene, 400),
  'GET /operator/play/:slug/title': drawn(title, 900),
  'POST /operator/play/start': ({ body }) => ({ ...start(body.session), pays: PAYS, lines: LINES }),
  'POST /operator/play/balance': ({ body }) => balanceOf(sessionOf(body.key)),
  'POST /operator/play/board': ({ body }) => board(body.key),
  'POST /operator/play/bet': ({ body }) => bet(body.key, body as Parameters<typeof bet>[1]),
  'POST /operator/play/spin': ({ body }) => play(body.key, body.round, body.bet),
})
