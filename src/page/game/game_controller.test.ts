/*
 * Runs `GameController` against spied repositories, from the choice of currency through launch and
 * failure to the buttons around the game. Defaults set before each test describe a launch that
 * succeeds for a logged-in player, and a test overrides only the answers it is about. Several
 * tests hold back an answer through a promise they resolve themselves, to prove that a late answer
 * can't undo something newer. Most call the controller's methods directly, without starting it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { GameDetailBean, GameLoginBean } from '@/api/game/game_beans'
import { GameRepository } from '@/api/game/game_repository'
import { renewFavourites } from '@/api/lobby/favourite_game_ids'
import { FavouriteRepository } from '@/api/lobby/favourite_repository'
import { ReportEvent } from '@/api/report/report_event'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, startController } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { addRoutes, navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { NotSuccessException } from '@/network/response'
import { preferencesStore } from '@/platform/stores'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { AreaCurrency } from '../wallet/area_currency'
import { WalletController } from '../wallet/wallet_controller'
import { GameController } from './game_controller'
import { GameMenu } from './menu/game_menu'

const login = (url: string) => new GameLoginBean({ url })
/**
 * The spies are shared, so that a test can replace one answer and inspect the calls.
 */
const server = {
  getGameDetail: vi.spyOn(GameRepository, 'getGameDetail'),
  gameConfig: vi.spyOn(GameRepository, 'gameConfig'),
  gameStatusCheck: vi.spyOn(GameRepository, 'gameStatusCheck'),
  getGameLogin: vi.spyOn(GameRepository, 'getGameLogin'),
}
const askWallet = vi.spyOn(AreaCurrency.prototype, 'getAreaBean')
const toast = vi.spyOn(KxToastWidget, 'showCustomToast')

beforeEach(() => {
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(preferencesStore, 'set').mockResolvedValue()
  vi.spyOn(GameMenu.prototype, 'load').mockResolvedValue()
  vi.spyOn(GameRepository, 'checkIsJackpotGame').mockResolvedValue(false)
  vi.spyOn(GameRepository, 'getPlayerGameStatus').mockResolvedValue(true)
  server.gameConfig.mockResolvedValue(['USD', 'EUR'])
  server.gameStatusCheck.mockResolvedValue(null)
  server.getGameLogin.mockResolvedValue(login('https://game.test/'))
  toast.mockImplementation(() => {})
  session.user = new UserModel({ id: 7, token: 'token' })
  // With both hooks of the wallet stubbed, its currency changes only where a test sets it.
  vi.spyOn(WalletController.prototype, 'onInit').mockImplementation(() => {})
  vi.spyOn(WalletController.prototype, 'onReady').mockResolvedValue()
  askWallet.mockResolvedValue(null)
  locator.put('WalletController', () => new WalletController())
  wallet().selectedCurrency = 'usd'
})
// `clearAllMocks` forgets the calls but not the implementations, which is why `beforeEach` sets
// the answers anew.
afterEach(() => {
  locator.clear()
  vi.clearAllMocks()
})

/**
 * Looks the wallet up on each use, because the locator is emptied after every test.
 */
const wallet = () => locator.find('WalletController').state

/**
 * Only prepares the game's details and creates the controller. Its `onInit` doesn't run, so a test
 * decides itself when the launch begins.
 */
function open({ merchant = '101', isDemo = false, baseId = 5 as number | null } = {}) {
  server.getGameDetail.mockResolvedValue(new GameDetailBean({ baseId, gameMerchantId: merchant }))
  return new GameController('lucky-fox', isDemo)
}

// The game accepts USD and EUR. Germany gives EUR, which differs from the USD wallet, so the
// player is told. The Philippines' own currency isn't accepted, so USD is used and no notice is
// needed. The maker `TZ` gets PHP although the list lacks it. Play money takes the first entry,
// USD, without a notice even though the wallet holds BTC.
test.each([
  ['the currency of the country', { country: 'DE', wallet: 'usd' }, ['EUR', 'USD', true]],
  ['else dollars', { country: 'PH', wallet: 'usd' }, ['USD', 'USD', false]],
  ['PHP for one maker', { merchant: 'TZ', country: 'DE', wallet: 'btc' }, ['PHP', 'BTC', true]],
  ['the first one for play money', { isDemo: true, country: 'DE', wallet: 'btc' }, ['USD', 'BTC', false]],
])('a game is played in %s', async (_, { country, wallet: own, ...how }, [currency, from, isToldSo]) => {
  session.site.ipAreaCode = country
  wallet().selectedCurrency = own
  const game = open(how)
  await game.loadGameData()
  // Only the row for play money has the key `isDemo`, so its presence serves as the expected flag.
  expect(server.getGameLogin).toHaveBeenCalledWith(currency, 5, 'isDemo' in how, from)
  expect(game.state).toMatchObject({ isLoading: false, isError: false, showGameToast: isToldSo })
})

test('just after a login, a game waits for the wallet that pays', async () => {
  session.site.ipAreaCode = 'DE'
  wallet().selectedCurrency = ''
  // The currency becomes known only while the wallet is being asked, so a launch that read it
  // earlier would send an empty one.
  askWallet.mockImplementationOnce(async () => {
    wallet().selectedCurrency = 'usd'
    return null
  })
  await open().loadGameData()
  expect(server.getGameLogin).toHaveBeenCalledWith('EUR', 5, false, 'USD')
})

test('no game is launched while the paying wallet is unknown', async () => {
  wallet().selectedCurrency = ''
  askWallet.mockRejectedValueOnce(new NotSuccessException(500, 'refused'))
  const game = open()
  await game.loadGameData()
  // The second attempt gets the default answer instead of the refusal, but the currency is still
  // empty, so it must not launch either.
  await game.loadGameData()
  expect(game.state.isError).toBe(true)
  expect(server.getGameLogin).not.toHaveBeenCalled()
})

const refusal = (code: number, message: string) => new NotSuccessException(code, message)
const refused = (code: number, message: string) => () =>
  server.getGameLogin.mockRejectedValue(refusal(code, message))

// Each row has the expected message, the number of toasts, the options for `open` and a change to
// the server's answers. An id of 0 counts as a missing game, and an empty address as a failed
// launch. A refusal with code 500 and no text gets the general message, while 10042002 keeps the
// server's own. The last two rows show a toast as well, and 10041008 leaves the message on the
// page empty.
test.each([
  ['casino_game_not_found', 0, { baseId: 0 }, () => {}],
  ['casino_game_not_found', 0, { isDemo: true }, () => server.gameConfig.mockResolvedValue([])],
  ['spins_stay_tuned', 0, { merchant: 'KX' }, () => {}],
  ['Maintenance', 0, {}, () => server.gameStatusCheck.mockResolvedValue(refusal(500, 'Maintenance'))],
  ['casino_game_load_error_10000001', 0, {}, () => server.gameConfig.mockResolvedValue(['JPY'])],
  ['Failed to load tripartite game', 0, {}, () => server.getGameLogin.mockResolvedValue(login(''))],
  ['Failed to load tripartite game', 0, {}, refused(500, '')],
  ['Finish your bonus', 0, {}, refused(10042002, 'Finish your bonus')],
  ['', 1, {}, refused(10041008, 'blocked')],
  ['NetworkError', 1, {}, refused(-9001, 'offline')],
])('a launch that fails says "%s"', async (message, toasts, how, arrange) => {
  // Runs after `beforeEach`, so its answers replace the defaults.
  arrange()
  const game = open(how)
  await game.loadGameData()
  expect(game.state).toMatchObject({ isLoading: false, isError: true, errorMessage: message })
  expect(toast).toHaveBeenCalledTimes(toasts)
})

test('real play isn’t replaced by a demo that was still being launched', async () => {
  let answerDemo = (_: GameLoginBean) => {}
  server.getGameLogin
    .mockReturnValueOnce(new Promise((done) => (answerDemo = done)))
    .mockResolvedValueOnce(login('https://game.test/real'))
  const game = open({ isDemo: true })
  const demo = game.loadGameData()
  // The demo must have taken the first prepared answer before real play starts, or real play would
  // get the one that is held back.
  await vi.waitFor(() => expect(server.getGameLogin).toHaveBeenCalledOnce())
  game.realPlaySeleted()
  await vi.waitFor(() => expect(game.state.isLoading).toBe(false))
  // The demo's answer arrives last, when the real game is already shown, and must be ignored.
  answerDemo(login('https://game.test/demo'))
  await demo
  expect(game.state).toMatchObject({ isDemo: false, gameLogin: { url: 'https://game.test/real' } })
})

test('the buttons of the top bar wait until it is known whether there is one for jackpots', async () => {
  let answer = (_: boolean) => {}
  vi.spyOn(GameRepository, 'checkIsJackpotGame').mockReturnValue(new Promise((done) => (answer = done)))
  const game = open()
  await game.loadGameData()
  // The game itself has loaded, but `loadExtras` shows the buttons only once its requests have
  // settled or its time limit has passed.
  expect(game.state.hasButtons).toBe(false)
  answer(true)
  await vi.waitFor(() => expect(game.state).toMatchObject({ hasButtons: true, isJackpotGame: true }))
})

test('a heart that was tapped stays so, although an older answer comes later', async () => {
  let answer = (_: boolean) => {}
  vi.spyOn(GameRepository, 'getPlayerGameStatus').mockReturnValue(new Promise((done) => (answer = done)))
  vi.spyOn(GameRepository, 'enableCollect').mockResolvedValue(true)
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  vi.spyOn(KxToastWidget, 'showSuccess').mockImplementation(() => {})
  const game = open()
  // This request starts before the tap, so its answer describes the state before it.
  // `collectSeleted` drops it, and the later `false` has no effect.
  const status = game.getPlayerGameStatus()
  await game.collectSeleted()
  answer(false)
  await status
  expect(game.state.isCollect).toBe(true)
})

test('after two quick taps, the heart shows what the server has accepted', async () => {
  // Starts from a known, empty list of favourites, to which a refused change can fall back.
  vi.spyOn(FavouriteRepository.prototype, 'favouriteGameIdsList').mockResolvedValue([])
  await renewFavourites()
  vi.spyOn(GameRepository, 'enableCollect')
    .mockResolvedValueOnce(true)
    .mockRejectedValueOnce(new Error('refused'))
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  vi.spyOn(KxToastWidget, 'showError').mockImplementation(() => {})
  const game = open()
  const added = game.collectSeleted()
  // The first tap has already filled the heart, so this one asks to remove the favourite. The
  // server accepts the first change and refuses this one, so the heart must stay filled.
  void game.collectSeleted()
  await added
  expect(game.state.isCollect).toBe(true)
})

test('a guest who returns without a login cancels what he wanted to log in for', async () => {
  session.user = new UserModel()
  // Empty views are enough, since the controller looks only at the name of the top layer.
  addRoutes({ '/game': { view: {} }, '/login': { view: {} } })
  const { layer } = navigator.toNamed('/game', { slug: 'lucky-fox', isDemo: true })
  const game = open({ isDemo: true })
  // The controller has to be started here, because the watcher that forgets the tap is set up in
  // `onInit`.
  startController(game)
  game.realPlaySeleted()
  // Gives the watcher time to notice that `/game` is no longer on top. Without this pause, leaving
  // and returning would look like no change at all.
  await nextTick()
  expect(game.pendingRealPlay).toBe(true)
  navigator.back()
  await nextTick()
  expect(game.pendingRealPlay).toBe(false)
  closeController(game)
  layer.close()
})

test('a game that the player has left shows no errors', async () => {
  const game = open()
  refused(-9001, 'offline')()
  const launch = game.loadGameData()
  // Closing drops the launch while its requests are still pending, so the failure that follows has
  // no page to report to.
  game.onClose()
  await launch
  expect(toast).not.toHaveBeenCalled()
})

test('the history keeps the last 51 games, each once, the newest last', async () => {
  const game = open()
  // Visits 0 to 51, then 9 again. The 52nd game pushes out 0, and 9 moves from its old place to
  // the end, which leaves 51 entries from 1 to 9.
  for (const id of [...Array(52).keys(), 9]) {
    game.state.gameDetail.baseId = id
    await game.setGameHistoryData()
  }
  const history = await KxSharedPrefsUtil.getStringList('game_history')
  expect([history!.length, history![0], history!.at(-1)]).toEqual([51, '1', '9'])
})
