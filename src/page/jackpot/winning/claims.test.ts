/*
 * Tests claimReward() from the tap to the result, including a lost answer and a refusal. All tests
 * share one login, and the requests recorded in sent show how often a claim went out. The spy for
 * error messages is not reset, so the test that expects none must run before the one that expects
 * a refusal.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { NetworkErrorType } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { claimReward } from './claims'

const sent = useOperator()
const claims = () => sent.filter(({ call }) => call.includes('receiveReward')).length
/**
 * Taken before any test replaces receiveReward, so that the replacement can still call the real
 * method.
 */
const { receiveReward, jackpotBonusRecordList } = JackpotRepository.prototype
const refused = vi.spyOn(KxToastWidget, 'showError').mockReturnValue()

beforeAll(async () => {
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
  locator.put('BonusCenterController', () => ({ onInit() {}, onReady() {}, getNewAndRedPoint() {} }) as never)
})

const prizes = async (current: number) =>
  (await jackpotBonusRecordList.call(new JackpotRepository(), { current, size: 20 })).records!

test('two taps claim once, and a prize whose answer got lost counts as paid', async () => {
  const [first, second] = (await prizes(1)).filter(({ status }) => status === 1)
  // Both calls use the same key. The second finds the first still running, so it resolves to false
  // and sends nothing.
  expect(await Promise.all([claimReward(first!.id), claimReward(first!.id)])).toEqual([true, false])
  expect(claims()).toBe(1)

  // The prize is really paid, but the caller sees an error. claimReward() must then look the prize
  // up and find that it was received after this claim began.
  vi.spyOn(JackpotRepository.prototype, 'receiveReward').mockImplementationOnce(async (id) => {
    await receiveReward.call(new JackpotRepository(), id)
    throw NetworkErrorType.dataError.toException()
  })
  expect(await claimReward(second!.id)).toBe(true)
  expect(refused).not.toHaveBeenCalled()
})

test('a prize of the last page that has expired is refused', async () => {
  // Page 2 starts after the first 20 prizes, so this one is not among the newest page's rows.
  const late = (await prizes(2)).findLast(({ status }) => status === 3)!
  expect(await claimReward(late.id)).toBe(false)
  expect(refused).toHaveBeenCalledWith('This reward has expired')
})
