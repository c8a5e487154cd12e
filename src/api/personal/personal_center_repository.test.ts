/*
 * Runs the personal centre's requests against the test operator and checks both what is sent and
 * what comes back. One login before the tests fills the shared `session`, and `sent` collects the
 * requests, so a test can look at the latest one or count them. The last test overwrites the
 * session's token, so the tests depend on their order.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { HttpClient } from '@/network/http_client'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { BetsEntity } from './bets_entity'
import { PersonalCenterRepository as Personal } from './personal_center_repository'

const sent = useOperator()

// The requests below act for this player, so the login has to finish before the first test.
beforeAll(async () => {
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
})

/**
 * A function, because the table of cases is built before the login has set `session.user`. For the
 * same reason the expected bodies contain ME, which is replaced when a case runs.
 */
const me = () => session.user.id
const [start, end] = ['2026-1-1 0:0:0', '2099-01-31 23:59:59']
const any = expect.any(String)

// Bodies are compared as text, so the order of keys counts. `updatePrivacy` sends its switches in
// a fixed order, whatever order the caller used, and leaves out those not given. A login status of
// 0 is left out too, which asks for all sessions.
test.each<[path: string, body: string, call: () => Promise<unknown>, answer: unknown]>([
  [
    'player/info',
    '{"isSelf":true,"playerId":ME}',
    () => Personal.fetchPersonalCenter(true, me()),
    { userName: 'LuckyMara', statistics: { currency: 'PHP', totalBets: 226 } },
  ],
  [
    'player/infoGames',
    '{"isSelf":true,"playerId":ME}',
    () => Personal.fetchGameInfoCenter(true, me()),
    { mostPlayedGames: [{ isCollect: false, gameSlug: any }, {}, {}] },
  ],
  ['player/getHeadImgList', '', Personal.getHeaders, { headImg: any }],
  [
    'card/selectPlayerCardsById',
    `{"current":1,"size":20,"gameType":1,"betEndTime":"${end}","betStartTime":"${start}"}`,
    () => Personal.fetchBets(end, start, 1, 1),
    { records: expect.arrayContaining([expect.objectContaining({ gameType: 1, multiple: '0' })]) },
  ],
  [
    'chatChannel/ignore/findPage',
    '{"current":1,"playerId":ME,"size":20}',
    () => Personal.blackUsers(1, me()),
    { total: 3 },
  ],
  [
    'chatChannel/playerMuteRemainTime',
    '{"username":"KuyaBenjo","channelId":7}',
    () => Personal.playerMuteEndTime(7, 'KuyaBenjo'),
    0,
  ],
  ['session/list', '{"current":1,"size":10}', () => Personal.sessions(1, 0), { total: 15, pages: 2 }],
  ['session/list', '{"current":1,"size":10,"loginStatus":2}', () => Personal.sessions(1, 2), { total: 13 }],
  ['player/getPrivacyStatus', '', Personal.privacy, { hideGames: 1 }],
  [
    'player/updatePrivacyStatus',
    '{"hideStatus":0,"rainStatus":1}',
    () => Personal.updatePrivacy({ rainStatus: 1, hideStatus: 0 }),
    undefined,
  ],
])('%s %s', async (path, body, call, answer) => {
  const result = await call()
  const { call: asked, body: posted } = sent.at(-1)!
  // Removes the HTTP method and the common prefix, so that "POST /api/web/player/info" is compared
  // as "player/info".
  expect([asked.replace(/^\w+ \/api\/web\//, ''), posted]).toEqual([path, body.replace('ME', String(me()))])
  // Objects need only contain the listed properties. Plain answers, such as 0 seconds of mute or
  // undefined, must be identical.
  if (typeof answer === 'object') expect(result).toMatchObject(answer as object)
  else expect(result).toBe(answer)
})

test('a bet is found by its number, and an empty number sends no request', async () => {
  const { records } = await Personal.fetchBets(end, start, 1, 2)
  const { orderNo } = records![0]!
  expect((await Personal.selectPlayerCards('sport', orderNo!)).records![0]!.orderNo).toBe(orderNo)
  const asked = sent.length
  expect(await Personal.selectPlayerCards('sport', '')).toEqual(new BetsEntity())
  // The empty number is answered with an empty page before any call is made, so the count stays
  // the same.
  expect(sent).toHaveLength(asked)
})

test('a player stores only the profile of his own', async () => {
  await Personal.fetchPersonalCenter(true, me())
  const { records } = await Personal.blackUsers(1, me())
  // Fetched after the player's own profile, so that storing this one as well would replace the
  // text checked below.
  const other = await Personal.fetchPersonalCenter(false, records![0]!.targetPlayerId!)
  expect(other.userName).toBe(records![0]!.targetPlayerUsername)
  expect(KxSharedPrefsUtil.getString('personal_center_data')).toContain('LuckyMara')
})

// Keep this test last: it leaves the session without a token, and the login isn't repeated.
test('a guest is sent to log in, a player whose session has ended is told so instead', async () => {
  const opened = vi.spyOn(navigator, 'toNamed').mockReturnValue(null as never)
  const ended = vi.spyOn(HttpClient, 'onSessionEnded').mockReturnValue()
  session.user.token = 'ended'
  await expect(Personal.getHeaders()).rejects.toThrow()
  // A token that the server no longer accepts calls `onSessionEnded` once and opens no page.
  expect([opened.mock.calls.length, ended.mock.calls.length]).toEqual([0, 1])
  session.user.token = ''
  await expect(Personal.updateHeaderImg('/operator/avatars/1.svg')).rejects.toThrow()
  // Both calls go through `callAsPlayer`, yet only the one with an empty token opens the login
  // page.
  expect(opened.mock.calls).toEqual([['/login']])
})
