/*
 * Runs one real HomeController with its GameTabs through failures, late answers, searches, events
 * and returns to the page, while the requests are recorded in `sent`. The controller is created
 * once and shared, so loaded data and pending timers carry over from test to test. Just the
 * selected tab, with its filter and search text, is reset before each test. One-time mocks make
 * single requests fail or wait; the calls after them get the usual answers.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { HomeRepository } from '@/api/home/home_repository'
import { GameListBean, HomeGameBean } from '@/api/lobby/home_game_bean'
import { ViewState } from '@/common/status/view_state'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { returnController } from '@/kernel/controller'
import { EventBusUtils, EventMessage } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { NetworkErrorType } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { WebSocketManager } from '@/network/web_socket_manager'
import { GamesCacheModel } from '@/page/lobby/tiles/games_cache_model'
import { WalletController } from '@/page/wallet/wallet_controller'
import type { GameTabs } from './game_tabs'
import { HomeController } from './home_controller'

/**
 * One array for all tests. They empty it with `length = 0` just before the step whose requests
 * they count.
 */
const sent = useOperator()
let home: HomeController
let tabs: GameTabs
beforeAll(async () => {
  // With a connected channel, `_reconnect` returns early, so a login event opens no socket.
  vi.spyOn(WebSocketManager.instace, 'isConnected', 'get').mockReturnValue(true)
  locator.put('WalletController', () => new WalletController())
  // These have to be in place before HomeController is created, because it starts loading by
  // itself. Each makes the first call fail and lets the retry through.
  for (const call of ['getMerchantList', 'getJackpotTotalAmount', 'getBetsCards'] as const)
    vi.spyOn(HomeRepository.prototype, call).mockRejectedValueOnce(new Error('No line'))
  home = locator.put('HomeController', () => new HomeController())
  tabs = home.tabs
  await vi.waitFor(() => expect(home.hasLobby && tabs.lobbyMenuList.length).toBeTruthy())
})
// `selectTab` does its work before its first `await`, so the lobby is selected when the test
// starts, even though `void` keeps the hook from waiting.
beforeEach(() => void tabs.selectTab(0))

test('requests that failed at the start are retried', async () => {
  const { jackpot, notices } = home
  const missing = () =>
    [home.merchantList, jackpot.jackpotAmount, notices.allBetsList, notices.highBetsList].filter(
      (list) => !list?.length,
    )
  // The jackpot total is first requested after 1 second and retried 3 seconds after it fails, so
  // it needs at least 4 seconds. The limit of 9 leaves room for that.
  await vi.waitFor(() => expect(missing()).toEqual([]), 9000)
})

test('a late answer fills its own tab, not the one that is shown by then', async () => {
  let answer = (_: GameListBean) => {}
  // Holds back the games of tab 1 until the test calls `answer`. Tab 2 makes the second call,
  // which isn't mocked.
  vi.spyOn(tabs.homeRepository, 'getGameList').mockReturnValueOnce(new Promise((done) => (answer = done)))
  void tabs.selectTab(1)
  void tabs.selectTab(2)
  await vi.waitFor(() => expect(tabs.gameList).toHaveLength(20))
  const shown = tabs.gameList.map(({ baseId }) => baseId)
  answer(new GameListBean({ records: [new HomeGameBean({ baseId: 5 })] }))
  // Tabs are counted from 1, so tab 1 is entry 0 of `lobbyMenuList`. Its late game must land in
  // the cache under its own slug.
  await vi.waitFor(() => expect(tabs.gameListCache.get(tabs.lobbyMenuList[0]!.slug!)!.rows).toHaveLength(1))
  expect(tabs.gameList.map(({ baseId }) => baseId)).toEqual(shown)
  // The game is expected right after this call, with no waiting, so it has to come from the cache.
  void tabs.selectTab(1)
  expect(tabs.gameList.map(({ baseId }) => baseId)).toEqual([5])
})

test('providers that failed to load are retried, with the games or alone', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { homeRepository: server, filter } = tabs
  for (const call of ['getGameList', 'getMerchantCountList'] as const)
    vi.spyOn(server, call).mockRejectedValueOnce(new Error('No line'))
  void tabs.selectTab(4)
  await vi.waitFor(() => expect(tabs.grid?.viewState).toBe(ViewState.error))
  expect(filter.merchantCountList).toHaveLength(0)
  // Loading the games again must also bring the providers, which nothing else requests here.
  await tabs.grid!.load()
  await vi.waitFor(() => expect(filter.merchantCountList.length).toBeGreaterThan(0))

  // Only the providers fail to load, not the games.
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  vi.spyOn(server, 'getMerchantCountList').mockRejectedValueOnce(NetworkErrorType.networkError.toException())
  void tabs.selectTab(2)
  await vi.waitFor(() => expect(filter.merchantCountList.length).toBeGreaterThan(0), 3000)
})

test('a search has its own ticked providers, even after a refresh', async () => {
  const { filter, searchController: field } = tabs
  const searches = () => sent.filter(({ call }) => call.endsWith('getGameSearchData'))
  void tabs.selectTab(1)
  await vi.waitFor(() => expect(filter.merchantCountList.length).toBeGreaterThan(2))
  const [first, second] = filter.merchantCountList.map(({ gameMerchantId }) => gameMerchantId!)
  filter.merchantCountList[0]!.isSelect = true
  tabs.showChosenGames()
  const filtered = tabs.grid

  field.text = 'dra'
  await vi.waitFor(() => expect(searches()).toHaveLength(1))
  // The search starts with the provider that was ticked in the tab.
  expect(filter.selectedMerchantIds).toEqual([first])
  filter.searchMerchantCountList[0]!.isSelect = false
  filter.searchMerchantCountList[1]!.isSelect = true
  tabs.showChosenGames()
  await home.onRefreshData()
  // The refresh loads the providers again, and the tick has to survive that.
  expect(filter.selectedMerchantIds).toEqual([second])

  // One letter is too short for a search, so the tab's filtered list returns with its own tick,
  // untouched by the one in the search.
  field.text = 'd'
  await vi.waitFor(() => expect(tabs.grid).toBe(filtered))
  expect([filter.selectedMerchandIdsList(), filter.selectedMerchantIds]).toEqual([[first], [first]])

  sent.length = 0
  field.text = 'drag'
  await nextTick()
  void tabs.selectTab(2)
  // The search for "dra" had to be sent within `waitFor`'s default limit of 1000 ms. After 1100
  // ms, a search for "drag" would therefore have shown up, had the change of tab not cancelled it.
  await new Promise((done) => setTimeout(done, 1100))
  expect(searches()).toEqual([])
  expect(tabs.grid).toBe(tabs.whole)
})

test.each(['login', 'logout', 'updateLocale'] as const)(
  '"%s" on a game tab also renews the lobby behind it',
  async (event) => {
    void tabs.selectTab(3)
    sent.length = 0
    EventBusUtils.getInstance().fire(new EventMessage(event))
    // The old promotions stay until the new ones have loaded.
    expect(home.operationConfigList).toHaveLength(4)
    const calls = () => sent.map(({ call }) => call)
    for (const path of [
      'game/getGameInfoPage',
      'game/getGameRecommendationsAlgorithm',
      'activityBanner/list?scene=1',
    ])
      await vi.waitFor(() => expect(calls()).toContain(`POST /api/web/${path}`))
    // Without a grid, the page shows the lobby itself.
    await tabs.selectTab(0)
    expect(tabs.grid).toBeNull()
  },
)

test('the lobby is reloaded on return, but not after every closed page', async () => {
  // Makes the lobby fresh, so that the first return finds it younger than `LOBBY_MAX_AGE`.
  await home.getGameRecommendationsAlgorithm()
  const lobbies = () => sent.filter(({ call }) => call.endsWith('/getGameRecommendationsAlgorithm'))
  sent.length = 0
  returnController(home)
  // `onReturn` acts after the 500 ms of `SLIDE_TIME`, so 700 ms is enough to see that nothing was
  // sent.
  await new Promise((done) => setTimeout(done, 700))
  expect(lobbies()).toHaveLength(0)
  // Puts the clock 61 seconds ahead, just over the 60 that a lobby may be old.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 61_000)
  returnController(home)
  await vi.waitFor(() => expect(lobbies()).toHaveLength(1))
  clock.mockRestore()

  // The language changes, but the lobby fails to reload. The next return to the page has to retry it.
  await home.getGameRecommendationsAlgorithm()
  const ask = vi.spyOn(home.homeRepository, 'getGameRecommendationsAlgorithm')
  ask.mockRejectedValueOnce(new Error('No line'))
  EventBusUtils.getInstance().fire(new EventMessage('updateLocale'))
  // The failing request must be used up by the change of language, not by the return below.
  await vi.waitFor(() => expect(ask).toBeCalled())
  sent.length = 0
  returnController(home)
  await vi.waitFor(() => expect(lobbies()).toHaveLength(1))

  // A login reloads the lobby and then closes the login page, which must not reload the lobby again.
  ask.mockClear()
  // The lobby takes 700 ms, longer than the 500 ms slide. `onReturn` therefore finds the request
  // still running and has to wait for it; otherwise it would see a lobby time of 0 and ask again.
  ask.mockImplementationOnce(() => new Promise((done) => setTimeout(done, 700, home.lobbyBean)))
  EventBusUtils.fire('login', {})
  returnController(home)
  await new Promise((done) => setTimeout(done, 900))
  expect(ask).toHaveBeenCalledOnce()
})

test('games that were played on the phone come first, until somebody logs in', async () => {
  await GamesCacheModel.setGameBeanHistoryData(new HomeGameBean({ baseId: 5 }))
  await home.getGameRecentPage()
  expect(home.recentGameList?.[0]?.baseId).toBe(5)
  // Type 1 makes the controller delete the games stored on the phone; a login without it keeps
  // them.
  EventBusUtils.fire('login', { type: 1 })
  await vi.waitFor(() => expect(home.recentGameList?.[0]?.baseId).not.toBe(5))
})
