/*
 * Drives the jackpot page's controllers through swipes, refreshes, logins, pushes and timers, and
 * checks what they would show. The spies sit on the prototype of `JackpotRepository`, so they also
 * catch the instance that current_jackpot.ts creates when it is imported. `open` registers a
 * `JackpotController` and the `CurrentJackpot` that watches it, then waits for the first ranking.
 * A changed answer has to be in place before the step that sends the request. Time is faked, and
 * `vi.waitFor` moves it on while it polls, so delayed loads run without real waiting.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import {
  JackpotListBean,
  JackpotMessageHorseBean,
  RankingData,
  RankingResponseData,
  RewardAmountData,
} from '@/api/jackpot/jackpot_bean'
import { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { GameListBean, HomeGameBean } from '@/api/lobby/home_game_bean'
import { ReportEvent } from '@/api/report/report_event'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { ViewState } from '@/common/status/view_state'
import { Controller, returnController } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { NotSuccessException } from '@/network/response'
import { preferencesStore } from '@/platform/stores'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { CurrentJackpot } from './current_jackpot'
import { JackpotController } from './jackpot_controller'
import { remainReward } from './jackpot_pushes'
import { KxJackpotStatus } from './jackpot_state'

const { prototype: server } = JackpotRepository
const [RACE, OTHER_RACE, DRAW] = [1, 2, 3]
const activities = () =>
  [RACE, OTHER_RACE, DRAW].map((id) => new JackpotListBean({ id, type: id === DRAW ? 2 : 1 }))
/**
 * `hide: 0` lets the marquee print the name. The third decimal shows that amounts are cut, not
 * rounded: 5.129 appears as ₱5.12.
 */
const place = (id: number, playerId: number, ranking: number) =>
  new RankingData({
    jackpotActivityId: id,
    playerId,
    username: `P${playerId}`,
    ranking,
    hide: 0,
    betAmount: '5.129',
  })
/**
 * Without records, the leader is player `id * 10`: 10 stands for RACE and 20 for OTHER_RACE, so
 * `leader()` tells whose ranking is on screen.
 */
const answerOf = (id: number, ...records: RankingData[]) =>
  new RankingResponseData({ records: records.length ? records : [place(id, id * 10, 1)], total: 1 })

class Root extends Controller {
  /**
   * The index of the jackpot tab. With another one, `onReturn` would not reload the page.
   */
  state = { currentIndex: 3 }
  vipUserInfo = {}
}

for (const name of ['addEventListener', 'removeEventListener']) vi.stubGlobal(name, () => {})
vi.spyOn(preferencesStore, 'set').mockResolvedValue()
vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
const list = vi.spyOn(server, 'jackpotList')
const ranking = vi.spyOn(server, 'getBettingRanking')
const toast = vi.spyOn(KxToastWidget, 'showError').mockReturnValue()

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
  // The only game has the activity's id as its `baseId`, so the rows tell whose games have loaded.
  vi.spyOn(server, 'getGameList').mockImplementation(
    async (id) => new GameListBean({ records: [new HomeGameBean({ baseId: Number(id) })] }),
  )
  vi.spyOn(server, 'fetchMessageHorse').mockResolvedValue([])
  // Builds new beans for each request, because pushes write into them.
  list.mockImplementation(async () => activities())
  ranking.mockImplementation(async (id) => answerOf(Number(id)))
  session.site = new HallPlatformBean({ areaCurrency: 'PHP' })
  session.user = new UserModel({ id: 7, token: 'token' })
  locator.clear()
  locator.put('RootController', () => new Root() as never)
})

/**
 * A tag makes the page a sheet over a game, without a list of games. Everything up to the `await`
 * runs at once, so a caller can check the first requests before any answer arrives.
 */
async function open(tag?: string) {
  const jackpots = locator.put('JackpotController', () => new JackpotController(), tag)
  const current = locator.put('CurrentJackpot', () => new CurrentJackpot(jackpots, !!tag), tag)
  await vi.waitFor(() => expect(current.ranking.viewState).toBe(ViewState.idle))
  return { jackpots, current, leader: () => current.ranking.rankingTopList[0]?.playerId }
}

test('late answers are never shown for another activity', async () => {
  const { jackpots, current, leader } = await open()
  expect(leader()).toBe(10)
  let late = (_: RankingResponseData) => {}
  ranking.mockReturnValueOnce(new Promise((done) => (late = done)))
  jackpots.onPageChanged(1)
  await vi.waitFor(() => expect(leader()).toBeUndefined())
  jackpots.onPageChanged(0)
  await vi.waitFor(() => expect(leader()).toBe(10))
  late(answerOf(OTHER_RACE))
  // The games load after the ranking, so waiting for them gives the late answer time to do harm
  // before the leader is checked again.
  await vi.waitFor(() => expect(current.games.rows.map(({ baseId }) => baseId)).toEqual([RACE]))
  expect(leader()).toBe(10)
})

test('a refusal is shown and keeps the page; if the status has changed, it can be retried', async () => {
  const { jackpots, current } = await open()
  list.mockRejectedValue(new NotSuccessException(500, 'Closed'))
  await current.onRefresh()
  expect(toast).toHaveBeenLastCalledWith('Closed')
  // The old list stays after a failed refresh with the same status, so the view is still idle. The
  // change of status below empties the list first, which turns the same refusal into an error
  // view.
  expect([current.refreshController.header, jackpots.state.viewState]).toEqual(['failed', ViewState.idle])
  await jackpots.jackpotStatusSelect(KxJackpotStatus.finished)
  expect(jackpots.state).toMatchObject({ viewState: ViewState.error, refusal: 'Closed' })
  list.mockImplementation(async () => activities())
  await current.reload()
  expect(jackpots.state.viewState).toBe(ViewState.idle)
  // The retry keeps the chosen status: 0 asks for the jackpots of all games, 2 for the finished
  // ones.
  expect(list).toHaveBeenLastCalledWith('PHP', 0, 2)
})

test('a finished race is replaced by the next one, and the player stays at the activity he looks at', async () => {
  const [race, ...others] = activities()
  race!.endTime = Date.now() + 60_000
  list.mockImplementation(async () => [race!, ...others])
  const { jackpots, current } = await open()
  // The player must have swiped: at index 0 the page stays at the first place, whichever activity
  // is there.
  jackpots.onPageChanged(1)
  const next = new JackpotListBean({ id: 4, type: 1 })
  list.mockImplementation(async () => [others[1]!, next, others[0]!])
  const shown = () => jackpots.state.jackpotList.map(({ id }) => id)
  // The reload comes one to two seconds after the end, so 62 seconds at most. OTHER_RACE then
  // moves from index 1 to 2, and the index follows it.
  await vi.advanceTimersByTimeAsync(63_000)
  expect([shown(), jackpots.state.currentJackpot?.id]).toEqual([[DRAW, 4, OTHER_RACE], OTHER_RACE])

  // While the player looks at another tab, the jackpot tab doesn't reload.
  const root = locator.find('RootController')
  root.state.currentIndex = 0
  await vi.advanceTimersByTimeAsync(0)
  list.mockClear()
  returnController(current)
  expect(list).not.toHaveBeenCalled()
  // Choosing the tab again triggers the reload by itself, through the watch on the root's index.
  root.state.currentIndex = 3
  await vi.waitFor(() => expect(list).toHaveBeenCalledOnce())
})

test('a pushed prize pool is shown for its own activity, on all pages', async () => {
  const [tab, sheet] = [await open(), await open('pop')]
  // `remainReward` converts the pushed amount with this controller, so the page shows 4000 and not
  // 70.
  locator.put(
    'WalletController',
    () => Object.assign(new Root(), { currencyAmountExchange: () => 4000 }) as never,
  )
  sheet.jackpots.onPageChanged(1)
  remainReward({ type: '1', jackpotActivityId: OTHER_RACE, remainReward: '70' })
  // Both lists receive the amount for OTHER_RACE, but the tab still looks at RACE, whose pool has
  // no amount.
  expect([tab, sheet].map(({ jackpots }) => jackpots.state.jackpotAmount)).toEqual(['0', '4000'])
})

test('the news show players who are new or have risen since the last visit, in this race only', async () => {
  const seen = [place(RACE, 1, 2), place(RACE, 2, 1), place(RACE, 3, 5)]
  await KxSharedPrefsUtil.setString('jackpot_ranking', JSON.stringify(answerOf(RACE, ...seen)))
  // P3 has risen from 5 to 1 and P4 is new. P2 has fallen from 1 to 2, and -1 is an empty row, so
  // neither is news. P4 is in place 11, which has no sentence of its own, so only name and amount
  // appear.
  const now = [place(RACE, 3, 1), place(RACE, 2, 2), place(RACE, -1, 3), place(RACE, 4, 11)]
  ranking.mockResolvedValue(answerOf(RACE, ...now))
  const { current, jackpots } = await open()
  // Removes the invisible isolation characters that `marqueeText` puts around names, amounts and
  // entries.
  const marquee = () => current.ranking.rankingMarquee.replace(/[\u2068\u2069]/g, '')
  expect(marquee()).toBe('P3 reached ranking jackpot first place, bet ₱5.12, P4 ₱5.12.')
  ranking.mockImplementation(async (id) => answerOf(Number(id)))
  jackpots.onPageChanged(1)
  await vi.waitFor(() => expect(marquee()).toContain('P20 reached'))
})

test('the ranking of the last visit is loaded together with the list of activities', async () => {
  await KxSharedPrefsUtil.setString('jackpot_ranking', JSON.stringify(answerOf(RACE)))
  // The spy is shared by all tests, so earlier calls would spoil the counts below.
  ranking.mockClear()
  let answer = (_: JackpotListBean[]) => {}
  list.mockReturnValueOnce(new Promise((done) => (answer = done)))
  const opening = open()
  expect(ranking).toHaveBeenCalledExactlyOnceWith(String(RACE), 'PHP', 1)
  answer(activities())
  // The early answer is used for the list's first activity, so no second request is sent.
  expect([(await opening).leader(), ranking.mock.calls.length]).toEqual([10, 1])
})

test('a guest who logs in before the jackpot has loaded sees his own place', async () => {
  await KxSharedPrefsUtil.setString('jackpot_ranking', JSON.stringify(answerOf(RACE)))
  session.user = new UserModel()
  // The first request never ends, so only the reload after the login can fill the list.
  list.mockReturnValueOnce(new Promise(() => {}))
  const opening = open()
  ranking.mockResolvedValue(new RankingResponseData({ ...answerOf(RACE), playerData: place(RACE, 7, 4) }))
  // The user is set before the event fires, because the reload starts at once and has to run as
  // the logged-in player.
  session.user = new UserModel({ id: 7, token: 'token' })
  EventBusUtils.fire('login', {})
  expect((await opening).current.ranking.myRanking?.ranking).toBe(4)
})

test('a guest who logs in reads his own place, and not first that he has none', async () => {
  session.user = new UserModel()
  const { current } = await open()
  session.user = new UserModel({ id: 7, token: 'token' })
  expect(current.ranking.myRanking).toBeNull()
  ranking.mockResolvedValue(new RankingResponseData({ ...answerOf(RACE), playerData: place(RACE, 7, 4) }))
  EventBusUtils.fire('login', {})
  await vi.waitFor(() => expect(current.ranking.myRanking?.ranking).toBe(4))
})

test('a box opens for the first draws, another one for further draws, and none for a guest', async () => {
  const amount = vi.spyOn(server, 'getRewardAmount')
  const winner = { username: 'Ann', hide: 1, rewardLevel: 2, rewardUseAmount: '1234.5' }
  vi.spyOn(server, 'fetchMessageHorse').mockResolvedValue([new JackpotMessageHorseBean(winner)])
  const { current, jackpots } = await open()
  const { draw } = current
  async function boxesWith(drawTimes: number) {
    amount.mockResolvedValue(new RewardAmountData({ drawTimes }))
    // Time stands still between these calls, so the timers that hide the boxes don't run and the
    // flags are reset by hand.
    Object.assign(draw, { isShowFirstBox: false, isShowBox: false })
    await draw.getRewardAmount(DRAW)
    return [draw.isShowFirstBox, draw.isShowBox]
  }
  // Without draws nothing is stored, so the 3 draws below still count as the first.
  amount.mockResolvedValue(new RewardAmountData({}))
  jackpots.onPageChanged(2)
  await vi.waitFor(() => expect(draw.moneyMarquee).toContain('₱1,234.50'))
  expect(draw.moneyMarquee).not.toContain('Ann')
  session.user = new UserModel()
  // For a guest the count isn't even stored. The player's 3 draws are therefore new, the same 3
  // again are not, and 4 are further ones.
  expect(await boxesWith(3)).toEqual([false, false])
  session.user = new UserModel({ id: 7, token: 'token' })
  expect(await boxesWith(3)).toEqual([true, false])
  expect(await boxesWith(3)).toEqual([false, false])
  expect(await boxesWith(4)).toEqual([false, true])
})
