import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { GameListBean, HomeGameBean } from '@/api/lobby/home_game_bean'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { useOperator } from '@/network/test_operator'
import { WebSocketManager } from '@/network/web_socket_manager'
import { HomeController } from './home_controller'
import { GamesCacheModel } from './lobby/games_cache_model'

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

test.each(['login', 'logout', 'updateLocale'])(
  '"%s" on a game tab also renews the lobby behind it',
  async (event) => {
    void home.selectTab(3)
    sent.length = 0
    EventBusUtils.fire(event)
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
