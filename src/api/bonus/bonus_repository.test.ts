/*
 * Runs the bonus, VIP and invitation repositories against the operator behind `useOperator()`. One
 * login in `beforeAll` serves all tests, so they share a player and whatever the operator
 * remembers about him. Rewards and codes can be used only once, which is why several calls are
 * repeated to see the refusal.
 */
import { beforeAll, expect, test } from 'vitest'
import { InvitationRepository } from '@/api/refer/invitation_repository'
import { VipRepository } from '@/api/vip/vip_repository'
import { serverDay } from '@/common/dates/server_days'
import type { Id } from '@/kernel/record'
import { HttpService } from '@/network/http_service'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { BonusRepository as Bonus } from './bonus_repository'
import { amountOf, statusOf, TaskStatus, TaskType } from './task_rules'

const sent = useOperator()

const operator = (data: object) => HttpService.to.httpClient.post('/operator/bonus', { data })

beforeAll(async () => {
  const login = { account: 'demo', password: 'Demo1234', normal: 1 }
  const { data } = await HttpService.to.httpClient.post('/api/web/login', { data: login })
  session.user = UserModel.fromJson(data.data)
})

test('a bonus that was earned is listed, claimed, and found among the records', async () => {
  // Makes the operator treat this task as earned, so that there is a reward to claim.
  await operator({ finish: TaskType.lossRescue })
  const tasks = await Bonus.activityTaskList('pt')
  const comfort = tasks.find(({ taskType }) => taskType === TaskType.lossRescue)!
  expect([comfort.title, statusOf(comfort), comfort.isNew]).toEqual([
    'Compensação da Sorte',
    TaskStatus.claimable,
    true,
  ])
  await Bonus.viewActivityTask([comfort.id!], '7')
  await Bonus.luckCompensationReceiveCheck()
  const claim = () => Bonus.receiveBonus(comfort.rewardDetailIdList!, '7')
  // Taken before the claim, so that the payment counts as later than `since`.
  const since = Date.now()
  // The elements are evaluated in order: the first claim pays, and the second is refused because
  // the reward is gone.
  expect([(await claim()).code, (await claim()).code]).toEqual([0, 10140001])
  await expect(Bonus.luckCompensationReceiveCheck()).rejects.toThrow('ended')

  const records = await Bonus.getBonusList({ current: 1, size: 20 })
  expect(records).toHaveLength(20)
  expect([records[0]!.taskType, records[0]!.bonus]).toEqual([11, String(amountOf(comfort))])
  // The payment belongs to this task only.
  const found = (taskPushId: Id) => Bonus.paidSince(since, { taskType: TaskType.lossRescue, taskPushId })
  // The type matches in both searches, so only `taskPushId` can rule out the second.
  expect([await found(comfort.id!), await found(1)]).toEqual([records[0], undefined])
})

test('the server understands all other calls', async () => {
  expect(await Bonus.redeemCode('LUCKY7')).toMatchObject({ currency: 'PHP' })
  await expect(Bonus.redeemCode('LUCKY7')).rejects.toThrow('already')
  const [task] = (await Bonus.activityTaskList('en')).filter(({ taskType }) => taskType === TaskType.cashback)
  // The cashback is requested by day, so the task's start time is first turned into the server's
  // date.
  const day = serverDay(task!.startTimeLong!)
  const rows = await Bonus.getCashBackDetailList(day)
  const total = rows.reduce((sum, { cashBack }) => sum + Number(cashBack), 0)
  // Adding decimal fractions leaves rounding errors, so the sum only has to agree to within 0.005.
  expect(total).toBeCloseTo(Number(amountOf(task!)))
  expect(rows.map(({ gameTypeName }) => gameTypeName)).toContain('Slots')

  const offers = await Bonus.listRechargeTasks('es')
  expect(offers.detailList.map(({ title }) => title)).toContain('Recarga semanal')
  await Bonus.relateRechargeTask(String(offers.detailList[0]!.taskPushId), 7, false)
  expect(await Bonus.getTagSlugBase(['slots', 'fishing'])).toEqual(['Slots', 'Fishing'])

  // Gives the player a finished first-deposit bonus. `taskFinish()` pays it out, which leaves
  // nothing for `cancelTask()` to cancel.
  await operator({ finish: TaskType.firstDeposit })
  await Bonus.taskFinish(String(session.user.id))
  await expect(Bonus.cancelTask(String(session.user.id))).rejects.toThrow('no bonus')
  expect(sent.at(-1)!.call).toBe('POST /api//web/activityCenter/cancelTask')
})

test('the levels of players and agents match their points and bets', async () => {
  const [info, progress] = [await VipRepository.fetchUserInfo(), await VipRepository.fetExperienceProgress()]
  // Uses the level as an index, which relies on the list starting at level 0 without gaps.
  const level = progress.vipProgressLevelDetailVOList![info.vipLevel!]!
  expect(Number(level.needWaterValue)).toBeLessThanOrEqual(Number(info.experience))
  const [award] = level.vipProgressExperienceRewardVOList!
  // Redeems the award between two readings of the experience, so their difference must equal its
  // value.
  await VipRepository.fetchExpValue([{ wealCode: award!.wealCode! }])
  const { experience } = await VipRepository.fetchUserInfo()
  expect(Number(experience) - Number(info.experience)).toBe(Number(award!.redeemExperience))

  const [summary, { levelList, rebateList }, { rewardConfigList }] = await Promise.all([
    InvitationRepository.summary(),
    InvitationRepository.getReferFourRatio(),
    InvitationRepository.inviteAndDepositBonusConfig(),
  ])
  // Finds the highest level reached, given ascending thresholds: with 0, 100 and 500, a bet amount
  // of 250 yields the level of 100.
  const own = levelList!.findLast((one) => Number(one.allSubBetAmount) <= Number(summary.allSubBetAmount))
  expect(own!.level).toBe(summary.agentLevel)
  const counts = [...rebateList!.map(({ list }) => list!.length), rewardConfigList!.length]
  // The set shrinks to one number only if every list has as many entries as there are levels.
  expect(new Set(counts)).toEqual(new Set([levelList!.length]))
  await InvitationRepository.receive()
  await expect(InvitationRepository.receive()).rejects.toThrow('nothing to claim')
})
