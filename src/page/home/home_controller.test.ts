import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { GameListBean, HomeGameBean } from '@/api/lobby/home_game_bean'
import { EventBusUtils, EventMessage } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { useOperator } from '@/network/test_operator'
import { WebSocketManager } from '@/network/web_socket_manager'
import { GamesCacheModel } from '@/page/lobby/tiles/games_cache_model'
import { HomeController } from './home_controller'

const sent = useOperator()
let home: HomeController
beforeAll(async () => {
  vi.spyOn(WebSocketManager.instace, 'isConnected', 'get').mockReturnValue(true)
  home = locator.put('HomeController', () => new HomeController())
  await vi.waitFor(() => expect(home.hasLobby && home.lobbyMenuList.length).toBeTruthy())
})
beforeEach(() => void home.selectTab(0))

test('a late answer fills the tab that it belongs to, not the one that shows by then', async () => {
  let answer = (_: GameListBean) => {}
  vi.spyOn(home.homeRepository, 'getGameList').mockReturnValueOnce(new Promise((done) => (answer = done)))
  void home.selectTab(1)
  void home.selectTab(2)
  await vi.waitFor(() => expect(home.gameList).toHaveLength(20))
  const shown = home.gameList.map(({ baseId }) => baseId)
  answer(new GameListBean({ records: [new HomeGameBean({ baseId: 5 })] }))
  await vi.waitFor(() => expect(home.gameListCache.get(home.lobbyMenuList[0]!.slug!)!.games).toHaveLength(1))
  expect(home.gameList.map(({ baseId }) => baseId)).toEqual(shown)
  void home.selectTab(1)
  expect(home.gameList.map(({ baseId }) => baseId)).toEqual([5])
})

test('a search has ticks of its own and leaves those of the tab, whatever is refreshed meanwhile', async () => {
  const { searchController: field } = home.state
  const searches = () => sent.filter(({ call }) => call.endsWith('getGameSearchData'))
  void home.selectTab(1)
  await vi.waitFor(() => expect(home.merchantCountList.length).toBeGreaterThan(2))
  const [first, second] = home.merchantCountList.map(({ gameMerchantId }) => gameMerchantId!)
  home.merchantCountList[0]!.isSelect = true
  home.showChosenGames()
  const filtered = home.grid

  field.text = 'dra'
  await vi.waitFor(() => expect(searches()).toHaveLength(1), 2000)
  expect(home.selectedMerchantIds).toEqual([first])
  home.searchMerchantCountList[0]!.isSelect = false
  home.searchMerchantCountList[1]!.isSelect = true
  home.showChosenGames()
  await home.onRefreshData()
  expect(home.selectedMerchantIds).toEqual([second])

  field.text = 'd'
  await vi.waitFor(() => expect(home.grid).toBe(filtered))
  expect([home.selectedMerchandIdsList(), home.selectedMerchantIds]).toEqual([[first], [first]])

  sent.length = 0
  field.text = 'drag'
  await nextTick()
  void home.selectTab(2)
  await new Promise((done) => setTimeout(done, 1100))
  expect(searches()).toEqual([])
  expect(home.grid).toBe(home.wholeTab)
})

test.each(['login', 'logout', 'updateLocale'] as const)(
  '"%s" on a game tab also renews the lobby behind it',
  async (event) => {
    void home.selectTab(3)
    sent.length = 0
    EventBusUtils.getInstance().fire(new EventMessage(event))
    const calls = () => sent.map(({ call }) => call)
    for (const path of [
      'game/getGameInfoPage',
      'game/getGameRecommendationsAlgorithm',
      'activityBanner/list?scene=1',
    ])
      await vi.waitFor(() => expect(calls()).toContain(`POST /api/web/${path}`), 3000)
    await home.selectTab(0)
    expect(home.grid).toBeNull()
  },
)

test('games that were played on the phone come first, until somebody logs in', async () => {
  await GamesCacheModel.setGameBeanHistoryData(new HomeGameBean({ baseId: 5 }))
  await home.getGameRecentPage()
  expect(home.recentGameList[0]!.baseId).toBe(5)
  EventBusUtils.fire('login', { type: 1 })
  await vi.waitFor(() => expect(home.recentGameList[0]!.baseId).not.toBe(5))
})
