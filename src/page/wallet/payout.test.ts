/*
 * Runs payOut(), askFirst() and followPayout() against a fake server, with fake timers and
 * preferences held in memory. A test picks what send() answers and when book() adds a matching
 * record, moves the clock, then compares the returned ending with told, the ordered list of
 * messages and callbacks. Steps within a test build on each other, since the saved order, the
 * records and the booked times carry over from one call to the next.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { askToConfirm } from '@/common/dialogs/is_sure'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { sleep } from '@/kernel/requests'
import { serverNow, syncClock } from '@/kernel/server_time'
import { AnswerCode } from '@/network/answer_code'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { askFirst, type BookedPayout, followPayout, payOut, type PayoutKind } from './payout'

// Vitest hoists this above the imports, so payout.ts gets the mock too. Until a test sets an
// answer, askToConfirm() returns undefined, which counts as a no.
vi.mock('@/common/dialogs/is_sure', () => ({ askToConfirm: vi.fn() }))

const LOST = NetworkErrorType.networkError.toException()
const FAILED = NetworkErrorType.dataError.toException(true)
const UNREADABLE = new NotSuccessException(0, 'success')
const REFUSED = new NotSuccessException(500, 'No money')
const WRONG_CODE = new NotSuccessException(AnswerCode.wrongCode, 'Wrong code')
const LATER = 'A: This did not go through. Please try again.'

let player = 0
/**
 * Holds both raw keys such as 'order_checking' and finished texts such as 'A: Submitted', because
 * payout.ts passes either kind to the toasts.
 */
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
  // The map lasts for one test, so a saved order survives a change of session.user within the
  // test, but doesn't leak into the next one.
  const kept = new Map<string, string>()
  vi.spyOn(KxSharedPrefsUtil, 'getString').mockImplementation((key) => kept.get(key) ?? null)
  vi.spyOn(KxSharedPrefsUtil, 'setString').mockImplementation(async (key, text) => void kept.set(key, text))
  vi.spyOn(KxSharedPrefsUtil, 'remove').mockImplementation(async (key) => void kept.delete(key))
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  for (const kind of ['showCustomToast', 'showWarning', 'showError', 'showSuccess'] as const)
    vi.spyOn(KxToastWidget, kind).mockImplementation(
      (text: string) => void told.push(text.replace(/[\u2066-\u2069]/g, '')),
    )
  session.user = new UserModel({ id: ++player, token: crypto.randomUUID() })
  told = []
  // After the clock moves on by 60 s below, this record is 70 s old, too old to count as an order
  // sent from then on.
  records = [{ time: Date.now() - 10_000, title: 'an older one' }]
  vi.advanceTimersByTime(60_000)
})

/** The clock of the records is 3 s behind. */
const book = () => void (records = [{ time: Date.now() - 3000, title: 'A' }, ...records])
const send = (order: string, answer: Error | null, code?: string) =>
  payOut(TIP, {
    order,
    code,
    send: async () => {
      if (answer) throw answer
    },
    onBooked: ({ isTold }) => void told.push(isTold ? 'form emptied' : 'thanks'),
  })
/** What the checks before an order find out; `null`: no order may be sent. */
const check = (ask = async () => 'known') => askFirst(TIP, ask)

// The columns after the title are the answer to send(), the delay in ms until the record appears
// (null: it doesn't), the result of payOut(), and all that was told. With 'unknown', the result
// reaches the player through a message instead.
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
  // Just beyond the 90 s search, so even the orders without a record have got their final message.
  await vi.advanceTimersByTimeAsync(91_000)
  expect([await placed, told]).toEqual([ending, words])
})

test('a refusal is the result, unless the records show the order; late ones are noticed before the next order', async () => {
  await expect(send('A', REFUSED)).rejects.toBe(REFUSED)
  expect(await check()).toBe('known')
  book()
  // The records load after 4 s, within REFUSAL_WAIT (5 s), so the record outweighs the refusal.
  // The next lookup takes 20 s, so there the refusal is thrown first.
  vi.mocked(TIP.recordsLike).mockImplementationOnce(() => sleep(4000, records))
  const placed = send('A', REFUSED)
  await vi.advanceTimersByTimeAsync(4000)
  expect([await placed, told]).toEqual(['done', ['thanks']])

  // Moves past REPEAT_TIME (15 s). Otherwise waitForTurn() would delay the equal order, and the 5
  // s below wouldn't reach the refusal.
  vi.advanceTimersByTime(60_000)
  book()
  vi.mocked(TIP.recordsLike).mockImplementationOnce(() => sleep(20_000, records))
  const refused = expect(send('A', REFUSED)).rejects.toBe(REFUSED)
  await vi.advanceTimersByTimeAsync(5000)
  await refused
  vi.mocked(askToConfirm).mockReset().mockResolvedValue(false)
  // The slow search has been removed from the running ones, so this check starts a new one, which
  // finds the record at once. Waiting for the old one would hang, as the clock stands still here.
  expect(await check()).toBe(null)
})

test('a wrong code is told soon; before the next one is sent, the records show whether the order was booked', async () => {
  // Reads the records after the 7 s, not before, so the search begun by the wrong code still sees
  // the order booked at 1.5 s. The next send() joins that search.
  vi.mocked(TIP.recordsLike).mockImplementation(async () => {
    await sleep(7000)
    return records
  })
  const refused = expect(send('A', WRONG_CODE, '111111')).rejects.toBe(WRONG_CODE)
  await vi.advanceTimersByTimeAsync(1500)
  await refused
  book()
  vi.mocked(askToConfirm).mockResolvedValue(false)
  const next = send('A', null, '222222')
  await vi.advanceTimersByTimeAsync(7000)
  expect(await next).toBe('unsent')

  // An ordinary typo brings no question, even if the records can't be loaded.
  vi.mocked(TIP.recordsLike).mockRejectedValue(REFUSED)
  vi.mocked(askToConfirm).mockClear()
  await expect(send('A', WRONG_CODE, '333333')).rejects.toBe(WRONG_CODE)
  expect([await send('A', null, '444444'), vi.mocked(askToConfirm).mock.calls.length]).toEqual(['done', 0])
  // The mock is shared by the whole file and beforeEach() doesn't reset it, so the rejection would
  // otherwise reach the later tests.
  vi.mocked(TIP.recordsLike).mockImplementation(async () => records)
})

test('the checks are waited for; if one gets no answer, nothing is sent, and the player reads why', async () => {
  const checked = check(() => sleep(25_000, 'late'))
  await vi.advanceTimersByTimeAsync(25_000)
  expect([await checked, told]).toEqual(['late', []])
  expect([await check(() => Promise.reject(LOST)), told]).toEqual([null, ['order_unchecked']])
  await expect(check(() => Promise.reject(REFUSED))).rejects.toBe(REFUSED)
})

test('while an order is open, no other of its kind is sent; its result is shown after a restart', async () => {
  void send('A', LOST)
  await vi.advanceTimersByTimeAsync(10_000)
  told = []
  expect([await check(), await send('B', null)]).toEqual([null, 'unsent'])
  expect(told.splice(0)[0]).toMatch(/^A is still being checked/)

  // The same id with a new token stands for a restart: the order saved for this player is found
  // again. Its result must appear once, even if the first search still runs.
  session.user = new UserModel({ id: session.user.id, token: 'after a restart' })
  followPayout(TIP, () => {})
  book()
  await vi.advanceTimersByTimeAsync(20_000)
  expect([told, await check()]).toEqual([['A: Submitted'], 'known'])
})

test('if an order was booked although it was reported as failed, the player is asked once', async () => {
  void send('A', FAILED)
  // A reported server error shortens the search to 15 s, so after 20 s the order is marked as
  // failed and no longer blocks others. The record added now is still within 90 s of sending.
  await vi.advanceTimersByTimeAsync(20_000)
  book()
  vi.mocked(askToConfirm).mockReset().mockResolvedValue(false)
  expect([await check(), await check()]).toEqual([null, 'known'])
  expect(askToConfirm).toHaveBeenCalledOnce()
})

test.each([
  ['an equal order waits until the server no longer takes it for a repetition', 'A', '', 15_000],
  ['an equal order with a new code only waits until the records can tell the two apart', 'A', '222222', 5000],
  ['so does another order', 'B', '', 5000],
])('%s', async (_, order, code, wait) => {
  await send('A', null)
  session.user = new UserModel({ id: session.user.id, token: 'after a restart' })
  // The phone's clock is set back, and the next answer tells the server's time, to the second.
  const date = new Date(serverNow()).toUTCString()
  // The phone is now 10 minutes behind. Measured by its clock, the booked order would lie outside
  // the 15 s, and the next one wouldn't wait at all.
  vi.setSystemTime(Date.now() - 600_000)
  syncClock(date, Date.now())
  const next = send(order, null, code)
  // The date string drops the milliseconds, so the server time can be off by up to a second. For a
  // wait of 15 s, the order must still be waiting at 13.9 s and be booked by 15.9 s.
  await vi.advanceTimersByTimeAsync(wait - 1100)
  expect(told).toEqual(['thanks', 'order_follows'])
  await vi.advanceTimersByTimeAsync(2000)
  expect([await next, told.at(-1)]).toEqual(['done', 'thanks'])
})

test('if the records can not be loaded, the player decides about the next order', async () => {
  void send('A', LOST)
  vi.mocked(TIP.recordsLike).mockRejectedValue(LOST)
  await vi.advanceTimersByTimeAsync(95_000)
  vi.mocked(askToConfirm).mockReset().mockResolvedValueOnce(false).mockResolvedValue(true)
  // Both checks share one search. The no to the first keeps the saved order, so the second asks as
  // well; its yes deletes the order.
  const checks = [check(), check()]
  await vi.advanceTimersByTimeAsync(5000)
  expect(await Promise.all(checks)).toEqual([null, 'known'])
  expect(vi.mocked(askToConfirm).mock.calls[0]).toEqual([expect.stringContaining('A. Do you want')])
  vi.mocked(TIP.recordsLike).mockImplementation(async () => records)
})
