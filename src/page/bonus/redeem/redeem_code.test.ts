/*
 * Checks what the player is told when the answer to a redeemed code gets lost and the bonus
 * records must show whether it was paid. The mocked server keeps these records, newest first, and
 * the real `RedeemCode` looks for its payment there. Messages land in `told`, which the tests
 * share, so each check empties it with `splice`. Time is faked, so nothing that waits goes on
 * until a test advances the clock.
 */
import { expect, test, vi } from 'vitest'
import { BonusDetailBean } from '@/api/bonus/bonus_detail_bean'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { recordTime } from '@/common/dates/date_texts'
import { KxMonitorNetwor } from '@/common/theme/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { NetworkErrorType } from '@/network/response'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { BonusDialog } from '../bonus_dialog'
import { RedeemCode } from './redeem_code'

const lost = NetworkErrorType.networkError.toException()
const told: string[] = []
// `congratulate()` passes the amount to this dialog, so a '3' or '9' in `told` is an announced
// payment.
vi.spyOn(BonusDialog, 'getBonusDialog').mockImplementation((amount) => void told.push(amount) as never)
vi.spyOn(KxToastWidget, 'showWarning').mockImplementation((text) => void told.push(text))
vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)

test.each([
  ['GIFT3', ['3', '9']],
  ['NEVER ARRIVES', ['9', 'order_unbooked']],
])('codes whose answers got lost do not take the bonus of each other: %s', async (first, ends) => {
  vi.useFakeTimers()
  session.user = new UserModel({ token: first })
  const records: BonusDetailBean[] = []
  let isDown = false
  vi.spyOn(BonusRepository, 'getBonusList').mockImplementation(async () => {
    if (isDown) throw lost
    return [...records]
  })
  vi.spyOn(BonusRepository, 'redeemCode').mockImplementation(async (code) => {
    // The first digit is the bonus: GIFT3 books '3' before its answer is lost, but NEVER ARRIVES
    // has no digit and leaves no record.
    const [bonus] = /\d/.exec(code) ?? []
    const about = { taskType: 94, taskPushId: records.length, createTime: recordTime(Date.now()) }
    if (bonus) records.unshift(new BonusDetailBean({ ...about, bonus, currency: 'PHP' }))
    isDown = true
    throw lost
  })
  const code = new RedeemCode()
  for (const text of [first, 'GIFT9']) {
    code.field.text = text
    void code.submit()
    await vi.advanceTimersByTimeAsync(30_000)
  }
  expect(told.splice(0)).toEqual(['order_checking', 'order_checking'])
  isDown = false
  await vi.advanceTimersByTimeAsync(120_000)
  // Sorted, so the order in which the two codes end isn't tested.
  expect(told.splice(0).sort()).toEqual(ends)
})

test('a code that is booked only after another one was paid is told all the same', async () => {
  vi.useFakeTimers()
  session.user = new UserModel({ token: 'slow' })
  const records: BonusDetailBean[] = []
  const book = (bonus: string) => {
    const about = { taskType: 94, taskPushId: records.length, createTime: recordTime(Date.now()) }
    records.unshift(new BonusDetailBean({ ...about, bonus, currency: 'PHP' }))
    return { amount: bonus, currency: 'PHP' }
  }
  vi.spyOn(BonusRepository, 'getBonusList').mockImplementation(async () => [...records])
  vi.spyOn(BonusRepository, 'redeemCode').mockImplementation(async (code) => {
    if (code === 'QUICK') return book('9')
    // SLOW is booked 31 seconds after it is sent, but QUICK is submitted after 12. The 9 is thus
    // recorded first and must not count as SLOW's payment.
    setTimeout(book, 31_000, '3')
    throw lost
  })
  const code = new RedeemCode()
  for (const text of ['SLOW', 'QUICK']) {
    code.field.text = text
    void code.submit()
    await vi.advanceTimersByTimeAsync(12_000)
  }
  await vi.advanceTimersByTimeAsync(60_000)
  expect(told.splice(0)).toEqual(['order_checking', '9', '3'])
})
