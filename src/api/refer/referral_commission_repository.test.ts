/*
 * Checks the referral requests against a test operator. The first tests compare the exact path and
 * body of each request, then the totals of one answer with the sums of the lists behind it. The
 * last test replaces single answers to show which ones count as failures. A player is logged in
 * first, and all tests share the same period of thirty days.
 */
import { Decimal } from 'decimal.js'
import { beforeAll, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { HttpService } from '@/network/http_service'
import { ResponseModel } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { ReferralCommissionRepository as Refer } from './referral_commission_repository'

const sent = useOperator()

beforeAll(async () => {
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
})

/**
 * Gives the UTC date `ago` days back; 86,400,000 is a day in milliseconds.
 */
const day = (ago: number) => new Date(Date.now() - ago * 86_400_000).toISOString().slice(0, 10)
const [from, to] = [`${day(30)} 00:00:00`, `${day(1)} 23:59:59`]
const times = `"beginTime":"${from}","endTime":"${to}"`
/**
 * Bodies are compared as text, so the order of the keys in the repository's objects matters too.
 */
const page = '"current":1,"size":20,"searchCount":true,"playerId":7'

// An omitted `uid` is `undefined` and vanishes from the JSON, as in the allData row, while `null`
// is sent as "uid":null.
test.each<[path: string, body: string, call: () => Promise<unknown>]>([
  ['myData', `{${times}}`, () => Refer.fetchMyData(from, to, 'Today7')],
  ['allData', `{${times}}`, () => Refer.fetchAllData(from, to)],
  [
    'listInviteAndDepositBonusDetails',
    `{${times},"rewardType":2,"current":1,"size":20,"subPlayerId":"5"}`,
    () => Refer.fetchDepositBonus(from, to, 2, 1, '5'),
  ],
  ['commissionSummaryData', `{${page},${times}}`, () => Refer.getCommissionSummaryData(from, to, 1, 7)],
  [
    'subordinateData',
    `{${page},${times},"uid":null,"isSelf":1}`,
    () => Refer.getSubordinateData(from, to, 1, 7, null, 1),
  ],
  ['listBonusRecords', `{${page},${times}}`, () => Refer.getListBonusRecordsUri(from, to, 1, 7)],
  ['betAmountData', `{${page},"isTeamA":0,"day":"${to}"}`, () => Refer.getBetAmountData(1, to, 0, 7)],
  ['betCommissionData', `{${page},"isTeamA":1,"day":"${to}"}`, () => Refer.getBetCommissionData(1, to, 1, 7)],
])('%s is sent %s', async (path, body, call) => {
  await call()
  const { call: asked, body: posted } = sent.at(-1)!
  expect([asked, posted]).toEqual([`POST /api/web/inviteAndBetCommission/${path}`, body])
})

/**
 * Adds as decimals, because floating-point sums could miss the server's total by a tiny fraction.
 * A `null` becomes the text "null", which Decimal rejects, so a missing amount fails the test
 * instead of counting as 0.
 */
const sum = (amounts: (string | null)[]) => Decimal.sum(0, ...amounts.map(String)).toNumber()

interface Page<T> {
  pages: number | null
  records: T[] | null
}
/**
 * Page 1 must come first because it tells how many pages there are. The others load together, and
 * `Promise.all` keeps their order, so `days[0]` below is the first record of page 1.
 */
async function all<T>(load: (page: number) => Promise<Page<T>>): Promise<T[]> {
  const first = await load(1)
  const others = Array.from({ length: first.pages! - 1 }, (_, i) => load(i + 2))
  return [first, ...(await Promise.all(others))].flatMap(({ records }) => records!)
}

test('the figures of the team fit each other', async () => {
  const mine = await Refer.fetchMyData(from, to, 'Today7')
  const days = await all((page) => Refer.getCommissionSummaryData(from, to, page, 7))
  expect(days.length).toBeGreaterThan(20)
  expect(sum(days.map((one) => one.teamBetCommission))).toBe(Number(mine.teamBetCommission))
  // `isTeamA` 1 asks for direct referrals only, hence the comparison with the day's
  // `lv1BetCommission`.
  const latest = await all((page) => Refer.getBetCommissionData(page, days[0]!.day!, 1, 7))
  expect(sum(latest.map((one) => one.betCommission))).toBe(Number(days[0]!.lv1BetCommission))
  const invites = await all((page) => Refer.fetchDepositBonus(from, to, 1, page))
  expect([invites.length, sum(invites.map((one) => one.rewardAmount))]).toEqual([
    mine.lv1FirstRechargeNum,
    Number(mine.inviteBonus),
  ])
  // `isSelf` 1 without a `uid` lists the player's own referrals, so their count must equal
  // `lv1ReferNum`.
  const direct = await all((page) => Refer.getSubordinateData(from, to, page, 7, null, 1))
  expect(direct.length).toBe(mine.lv1ReferNum)
  expect(sum(direct.map((one) => one.betAmount))).toBe(Number(mine.lv1BetAmount))
  expect(sum(direct.map((one) => one.rechargeBonus))).toBe(Number(mine.rechargeBonus))
  const everyone = (await Refer.fetchAllData(from, to)).records!
  expect(sum(everyone.map((one) => one.betAmount))).toBe(Number(mine.teamBetAmount))
})

test('data decides whether an answer is a success, not its code', async () => {
  // Each call replaces one answer only, so it has to come right before the request it is meant
  // for.
  const answer = (code: number, data: unknown) =>
    vi
      .spyOn(HttpService.to.httpClient, 'post')
      .mockResolvedValueOnce(new ResponseModel(200, { code, data }, ''))
  const [begin, end] = [from, to]
  answer(500, { allBonus: '5' })
  expect((await Refer.fetchMyData(begin, end, 'kept')).allBonus).toBe('5')
  // An empty object still counts as data, so nothing is thrown, but it must not overwrite the
  // figures stored under "kept".
  answer(0, {})
  await Refer.fetchMyData(begin, end, 'kept')
  expect(KxSharedPrefsUtil.getString('kept')).toBe('{"allBonus":"5"}')
  // The bonus list turns a missing `data` with code 401 into an empty list, while code 500 is
  // thrown on.
  answer(401, null)
  expect((await Refer.getListBonusRecordsUri(begin, end, 1, 7)).dayBonusDetailList).toEqual([])
  answer(500, null)
  await expect(Refer.getListBonusRecordsUri(begin, end, 1, 7)).rejects.toMatchObject({ code: 500 })
  // Code 0 without data is still a failure here, since only the bonus list catches it.
  answer(0, null)
  await expect(Refer.fetchDepositBonus(begin, end, 1, 1)).rejects.toMatchObject({ code: 0 })
})
