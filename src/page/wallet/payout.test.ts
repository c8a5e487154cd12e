import { beforeEach, expect, test, vi } from 'vitest'
import { askToConfirm } from '@/common/dialogs/is_sure'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { type BookedPayout, followPayout, mustWait, payOut, type PayoutKind, wantsAnother } from './payout'

vi.mock('@/common/dialogs/is_sure', () => ({ askToConfirm: vi.fn() }))

const LOST = NetworkErrorType.networkError.toException()
const FAILED = NetworkErrorType.dataError.toException(true)
const UNREADABLE = new NotSuccessException(0, 'success')
const REFUSED = new NotSuccessException(500, 'No money')
const LATER = 'A: This did not go through. Please try again.'

let told: string[]
let records: BookedPayout[]
const TIP: PayoutKind<string> = {
  name: 'tip',
  titleOf: (order) => order,
  recordsLike: vi.fn(async () => records),
  success: 'wallet_sunbitted',
}

beforeEach(() => {
  vi.useFakeTimers()
  const kept = new Map<string, string>()
  vi.spyOn(KxSharedPrefsUtil, 'getString').mockImplementation((key) => kept.get(key) ?? null)
  vi.spyOn(KxSharedPrefsUtil, 'setString').mockImplementation(async (key, text) => void kept.set(key, text))
  vi.spyOn(KxSharedPrefsUtil, 'remove').mockImplementation(async (key) => void kept.delete(key))
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  for (const kind of ['showPrompt', 'showWarning', 'showError', 'showSuccess'] as const)
    vi.spyOn(KxToastWidget, kind).mockImplementation(
      (text) => void told.push(text.replace(/[\u2066-\u2069]/g, '')),
    )
  session.user = new UserModel({ id: 1, token: crypto.randomUUID() })
  told = []
  records = [{ time: Date.now() - 10_000, title: 'an older one' }]
  vi.advanceTimersByTime(60_000)
})

const book = () => void (records = [{ time: Date.now(), title: 'A' }, ...records])
const send = (order: string, answer: Error | null) =>
  payOut(
    TIP,
    order,
    async () => {
      if (answer) throw answer
    },
    ({ isTold }) => void told.push(isTold ? 'form emptied' : 'thanks'),
  )

test.each<[string, Error | null, number | null, string, string[]]>([
  ['an accepted order is booked, whatever the records show', null, null, 'done', ['thanks']],
  ['a lost answer', LOST, 3000, 'done', ['thanks']],
  ['an unreadable yes', UNREADABLE, 20_000, 'unknown', ['order_checking', 'A: Submitted', 'form emptied']],
  ['a slow server', LOST, 60_000, 'unknown', ['order_checking', 'A: Submitted', 'form emptied']],
  ['an order that never arrived', LOST, null, 'unknown', ['order_checking', LATER]],
  ['a server that has reported its own error', FAILED, null, 'unknown', ['order_checking', LATER]],
])('%s', async (_, answer, booked, ending, words) => {
  const placed = send('A', answer)
  if (booked) setTimeout(book, booked)
  await vi.advanceTimersByTimeAsync(91_000)
  expect([await placed, told]).toEqual([ending, words])
})

test('a refusal is the result, unless the records show the order', async () => {
  await expect(send('A', REFUSED)).rejects.toBe(REFUSED)
  expect(await wantsAnother(TIP)).toBe(true)
  book()
  expect([await send('A', REFUSED), told]).toEqual(['done', ['thanks']])
})

test('while an order is open, no other of its kind is sent; its result is shown after a restart', async () => {
  void send('A', LOST)
  await vi.advanceTimersByTimeAsync(10_000)
  told = []
  expect([await mustWait(TIP), await send('B', null)]).toEqual([true, 'unsent'])
  expect(told.splice(0)[0]).toMatch(/^A is still being checked/)

  session.user = new UserModel({ id: 1, token: 'after a restart' })
  followPayout(TIP, () => {})
  book()
  await vi.advanceTimersByTimeAsync(20_000)
  expect([told, await mustWait(TIP)]).toEqual([['A: Submitted'], false])
})

test('if an order was booked although it was reported as failed, the player is asked once', async () => {
  void send('A', FAILED)
  await vi.advanceTimersByTimeAsync(20_000)
  book()
  vi.mocked(askToConfirm).mockResolvedValue(false)
  expect([await wantsAnother(TIP), await wantsAnother(TIP)]).toEqual([false, true])
  expect(askToConfirm).toHaveBeenCalledOnce()
})

test('an equal order waits until the server no longer takes it for a repetition', async () => {
  await send('A', null)
  const equal = send('A', null)
  await vi.advanceTimersByTimeAsync(14_000)
  expect(told).toEqual(['thanks', 'order_follows'])
  await vi.advanceTimersByTimeAsync(1000)
  expect([await equal, told.at(-1)]).toEqual(['done', 'thanks'])
})

test('if the records can not be loaded, the player decides about the next order', async () => {
  void send('A', LOST)
  vi.mocked(TIP.recordsLike).mockRejectedValue(LOST)
  await vi.advanceTimersByTimeAsync(95_000)
  vi.mocked(askToConfirm).mockReset().mockResolvedValue(true)
  expect([await mustWait(TIP), await wantsAnother(TIP)]).toEqual([false, true])
  expect(vi.mocked(askToConfirm).mock.calls).toEqual([[expect.stringContaining('A. Do you want')]])
  vi.mocked(TIP.recordsLike).mockImplementation(async () => records)
})
