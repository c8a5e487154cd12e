import { beforeAll, expect, test } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { TurntableInfo } from './turntable_info'
import { FreeSpinData } from './turntable_records'
import { TurntableRepository } from './turntable_repository'

const sent = useOperator()
const load = async () =>
  TurntableInfo.fromJson((await TurntableRepository.freeSpinShowInfo()).data.data ?? {})
let task: number

beforeAll(async () => {
  const guest = await load()
  task = Number(guest.taskPushId)
  expect(guest).toMatchObject({ bonusAmount: '0.00', times: 0, spinCount: 1, currency: '$' })

  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
})

test('the amount that a guest has won is credited once after the login, and no other amount', async () => {
  const { firstRandomAmount } = await load()
  expect(await TurntableRepository.firstRandom(task, '99.99')).toBe(false)
  expect(await TurntableRepository.firstRandom(task, firstRandomAmount)).toBe(true)
  expect(sent.at(-1)!.body).toBe(`{"taskPushId":${task},"bonus":"${firstRandomAmount}"}`)
  expect(await TurntableRepository.firstRandom(task, firstRandomAmount)).toBe(false)
  expect(await load()).toMatchObject({ bonusAmount: firstRandomAmount, times: 1, taskPushId: task })
})

test('a spin sends its task as a text and leaves its win among the records', async () => {
  const before = await load()
  const { code, data } = await TurntableRepository.freeSpinLottery(String(task))
  expect([code, sent.at(-1)!.body]).toEqual([0, `{"taskPushId":"${task}"}`])
  const { type, amount } = FreeSpinData.fromJson(data.data)
  const { records } = await TurntableRepository.queryLotteryRecords(task, Number(before.taskConfigId))
  expect(sent.at(-1)!.body).toBe(
    `{"current":1,"size":100,"taskId":${task},"taskConfigId":${before.taskConfigId}}`,
  )
  if (type! < 3) expect(records![0]).toMatchObject({ type, receiveAmount: amount, currency: 'USD' })
  expect((await TurntableRepository.queryHelpers(task, 1)).records).toEqual([])
})

test('cash-outs come in pages, and a refusal is no empty page', async () => {
  const { records, current, pages } = await TurntableRepository.fetchFreeSpinRecord(2)
  expect([current, pages, records!.length]).toEqual([2, 2, 7])
  expect(records![0]).toMatchObject({ currency: 'PHP', vipLevel: '3', cashTimestamp: expect.any(Number) })
  session.user = new UserModel()
  await expect(TurntableRepository.fetchFreeSpinRecord(1)).rejects.toThrow('log in')
})
