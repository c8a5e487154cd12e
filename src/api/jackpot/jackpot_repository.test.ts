/*
 * Checks the jackpot repository against a test operator: which request each call sends, and what
 * it makes of the answer. A login comes first, then a table of single calls, then sequences in
 * which one call changes what the next one returns. The last test replaces single answers of the
 * HTTP client to feed in data that the repository has to filter.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { HttpService } from '@/network/http_service'
import { ResponseModel } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { JackpotRepository } from './jackpot_repository'

/**
 * The log of requests. `sent.at(-1)` is the latest one, so it must be read before another call is
 * made.
 */
const sent = useOperator()
const jackpot = new JackpotRepository()
const RACE = 301
const DRAW = 302
const page = { current: 1, size: 20 }

beforeAll(async () => {
  // `data` is the whole response body, with its own `data` inside, hence `data.data` below.
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
})

// Bodies are compared as text, so the order of keys counts, and so does the type of an id: 301 for
// the games, "301" for the ranking. In the first row, game 0 and status 0 become `undefined` and
// vanish from the JSON, whereas the `null` currency of the second row stays. The `{}` in the first
// answer matches any activity, but the list must have exactly three.
test.each<[path: string, body: string, call: () => Promise<unknown>, answer: unknown]>([
  [
    'jackpot/playerJackpotList',
    '{"areaCurrency":"PHP"}',
    () => jackpot.jackpotList('PHP', 0, 0),
    [{ id: RACE, type: 1 }, { id: DRAW, type: 2 }, {}],
  ],
  [
    'jackpot/playerJackpotList',
    '{"areaCurrency":null,"status":2,"gameId":1}',
    () => jackpot.jackpotList(null, 1, 2),
    [],
  ],
  [
    'jackpot/getGameByGameIds',
    `{"current":2,"size":20,"id":${RACE}}`,
    () => jackpot.getGameList(RACE, 2),
    { current: 2 },
  ],
  [
    'bettingRanking/bettingRankingList',
    `{"jackpotActivityId":"${RACE}","areaCurrency":"PHP","current":1,"size":10}`,
    () => jackpot.getBettingRanking(String(RACE), 'PHP', 1),
    { records: expect.arrayContaining([expect.objectContaining({ ranking: 10, currency: 'PHP' })]) },
  ],
  [
    'jackpot/drawRanking/rewardAmount',
    `{"jackpotActivityId":${DRAW}}`,
    () => jackpot.getRewardAmount(DRAW),
    { jackpotActivityId: DRAW },
  ],
  [
    'jackpot/drawRanking/rewardList',
    `{"current":1,"size":3,"jackpotActivityId":${DRAW},"rewardLevel":9}`,
    () => jackpot.getRewardList(3, DRAW, 9),
    { total: expect.any(Number), records: Array(3).fill(expect.objectContaining({ rewardLevel: 9 })) },
  ],
  [
    'bonusRecord/jackpotBonusRecordList',
    '{"current":1,"size":20}',
    () => jackpot.jackpotBonusRecordList(page),
    { pages: 2 },
  ],
  [
    'jackpotAssistance/list',
    '{"sharePlayerId":"7","activityId":"301","prizeId":"5"}',
    () => jackpot.addAssistanceList('301', '5', '7'),
    false,
  ],
  [
    'jackpotShareFission/queryShareRecordsFromAssistant',
    '{"current":1,"size":20}',
    () => jackpot.queryShareRecordsFromAssistant(page),
    { pages: 1 },
  ],
])('%s %s', async (path, body, call, answer) => {
  const result = await call()
  const { call: asked, body: posted } = sent.at(-1)!
  expect([asked, posted]).toEqual([`POST /api/web/activity/${path}`, body])
  // Objects are compared only in the fields that the row names. The plain `false` of the sharing
  // row needs `toBe`, as `toMatchObject` accepts only objects.
  if (typeof answer === 'object') expect(result).toMatchObject(answer as object)
  else expect(result).toBe(answer)
})

test('a prize is claimed once, with its id in the address', async () => {
  const { records } = await jackpot.jackpotBonusRecordList(page)
  const { id, status } = records![0]!
  expect(status).toBe(1)
  await jackpot.receiveReward(String(id))
  const { call, body } = sent.at(-1)!
  // The body is empty because `receiveReward` passes the id as a query parameter and sends no
  // data.
  expect([call, body]).toEqual([`POST /api/web/activity/bonusRecord/receiveReward?rewardId=${id}`, ''])
  // The list is fetched again, since claiming doesn't update the record read above. The status has
  // gone from 1 (can be claimed) to 2 (claimed).
  expect((await jackpot.jackpotBonusRecordList(page)).records![0]!.status).toBe(2)
  await expect(jackpot.receiveReward(String(id))).rejects.toThrow('claimed')
})

test('sharing a win is rewarded the first time only', async () => {
  const { records } = await jackpot.jackpotBonusRecordList(page)
  // Type 3 is a prize that itself came from sharing, so this picks one from a ranking or a draw.
  const { jackpotActivityId, jackpotId, playerId } = records!.find(({ jackpotType }) => jackpotType !== 3)!
  // The order matches the parameters of both calls below: activity, prize, player. The cast is
  // needed because `map` returns an array of unknown length, which can't be spread into three
  // parameters.
  const win = [jackpotActivityId, jackpotId, playerId].map(String) as [string, string, string]
  expect(await jackpot.addAssistanceList(...win)).toBe(true)
  expect(await jackpot.shareJackpot(...win)).toMatchObject({ rewardCurrency: 'PHP', rewardAmount: '58.13' })
  expect(await jackpot.shareJackpot(...win)).toBeNull()
})

test('unknown kinds of activities and made-up winners are left out', async () => {
  const answer = (data: unknown) => new ResponseModel(200, { code: 0, data }, '')
  const { httpClient } = HttpService.to
  // `jackpotList` calls `post` itself, whereas `fetchMessageHorse` below goes through `callApi`,
  // so there `request` is replaced. Each replacement answers one call only. Type 3 is dropped, and
  // the `null` in `detailList` is removed instead of failing the whole list.
  vi.spyOn(httpClient, 'post').mockResolvedValueOnce(answer([{ type: 3 }, { type: 2, detailList: [null] }]))
  expect(await jackpot.jackpotList('PHP', 0, 0)).toMatchObject([{ type: 2, detailList: [] }])
  vi.spyOn(httpClient, 'request').mockResolvedValueOnce(answer([{ playerId: -1 }, { username: 'Ana' }]))
  // Ana has no player id and still stays: only the id -1 marks an invented winner.
  expect(await jackpot.fetchMessageHorse('PHP', DRAW)).toMatchObject([{ username: 'Ana' }])
})
