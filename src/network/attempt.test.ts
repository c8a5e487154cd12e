/*
 * Runs `attempt()` against made-up requests under fake timers and compares its ending with what
 * the player is told. `claim()` builds a request whose `send` succeeds or throws, and whose
 * `isDone` returns prepared looks at the records. Toasts and `onDone` push into the same list,
 * `told`, so its order is the order in which the player sees things.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { attempt, isRunning } from './attempt'
import { NetworkErrorType, NotSuccessException } from './response'

const LOST = NetworkErrorType.networkError.toException()
const REFUSED = new NotSuccessException(500, 'Claimed already')

let told: string[]
let isOnline: boolean
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockImplementation(async () => isOnline)
  for (const kind of ['showPrompt', 'showWarning', 'showError'] as const)
    vi.spyOn(KxToastWidget, kind).mockImplementation((text) => void told.push(text))
  // Running requests are stored by token and key. A fresh token keeps a request that one test
  // leaves running from blocking 'a bonus' in the next.
  session.user = new UserModel({ token: crypto.randomUUID() })
  told = []
  isOnline = true
})

/** `looks`: what each call of `isDone` returns; the last value is repeated. */
const claim = (answer: Error | null, ...looks: (boolean | null | Error)[]) => ({
  key: 'a bonus',
  send: vi.fn(async () => {
    if (answer) throw answer
  }),
  isDone: vi.fn(async () => {
    const seen = looks.length > 1 ? looks.shift()! : looks[0]!
    if (seen instanceof Error) throw seen
    return seen
  }),
  onDone: (isLate: boolean) => void told.push(isLate ? 'paid, late' : 'paid'),
})

// In the last row, looks come at 0, 2 and 5 s, then every second. The seventh, at 9 s, finds the
// record, but the wait has ended at 6 s with 'unknown', so the result is told as late.
test.each<[string, Error | null, (boolean | null | Error)[], string, string[]]>([
  ['a yes counts, and nobody looks', null, [LOST], 'done', ['paid']],
  ['a no stands, whatever the records show', REFUSED, [true], 'failed', ['Claimed already']],
  ['a lost answer shows in the records', LOST, [false, false, true], 'done', ['paid']],
  ['where nothing shows, he is asked to try again', LOST, [false], 'failed', ['order_try_again']],
  ['a server that won’t tell', LOST, [null], 'unknown', ['order_untold']],
  ['records that are out of reach', LOST, [LOST], 'unknown', ['order_checking', 'order_try_again']],
  [
    '… and come back',
    LOST,
    [LOST, LOST, LOST, LOST, LOST, LOST, true],
    'unknown',
    ['order_checking', 'paid, late'],
  ],
])('%s', async (_, answer, looks, ending, words) => {
  const placed = attempt(claim(answer, ...looks))
  // Longer than `ACTING_TIME` (90 s), after which the search gives up on records that stay out of
  // reach.
  await vi.advanceTimersByTimeAsync(100_000)
  expect([await placed, told]).toEqual([ending, words])
})

test('nothing is sent while offline, and a second tap is ignored while the first request runs', async () => {
  isOnline = false
  const bonus = claim(null, true)
  // `splice(0)` returns the messages so far and empties `told` for the second half of the test.
  expect([await attempt(bonus), bonus.send.mock.calls.length, told.splice(0)]).toEqual([
    'unsent',
    0,
    ['order_unsent'],
  ])
  isOnline = true
  // A promise that never settles keeps the first request running until the test ends.
  bonus.send.mockReturnValue(new Promise(() => {}))
  void attempt(bonus)
  // `attempt()` marks the key before its first `await`, so even a call made at once finds it
  // running. Within a second the tap is dropped silently; after 2 s it brings a message.
  expect([await attempt(bonus), isRunning('a bonus'), told]).toEqual(['dropped', true, []])
  await vi.advanceTimersByTimeAsync(2000)
  expect([await attempt(bonus), told]).toEqual(['dropped', ['order_under_way']])
})

test('a second try is looked for from its own sending on', async () => {
  const since: number[] = []
  // `push` returns the new length, which is at least 1, so `isDone` is false at every look.
  const bonus = { ...claim(LOST), isDone: async (from: number) => !since.push(from) }
  for (const start of [Date.now(), Date.now() + 30_000]) {
    vi.setSystemTime(start)
    const placed = attempt(bonus)
    await vi.advanceTimersByTimeAsync(10_000)
    // The set has a single entry only if all looks of one try were given the same `since`, the
    // time of that try's own sending.
    expect([await placed, new Set(since.splice(0))]).toEqual(['failed', new Set([start])])
  }
})

test('a player who has logged out is shown nothing', async () => {
  const bonus = claim(LOST, true)
  bonus.send.mockImplementation(async () => {
    // The player changes while the request is under way. The records would say yes, but the result
    // belongs to the earlier player.
    session.user = new UserModel({ token: 'other' })
    throw LOST
  })
  expect([await attempt(bonus), told]).toEqual(['dropped', []])
})
