import { beforeEach, expect, test, vi } from 'vitest'
import { KxMonitorNetwor } from '@/common/theme/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { type Order, place, type Trace, type When } from './orders'
import { NetworkErrorType, NotSuccessException } from './response'

const LOST = NetworkErrorType.networkError.toException()
const REFUSED = new NotSuccessException(500, 'Claimed already')
const trace = (key: string): Trace<string> => ({ key, result: `bonus ${key}` })

let told: string[]
let kept: Map<string, string>
let isOnline: boolean
const toldOf = (result: string, when: When) => void told.push(`${when}: ${result}`)

beforeEach(() => {
  vi.useFakeTimers()
  kept = new Map()
  vi.spyOn(KxSharedPrefsUtil, 'getString').mockImplementation((key) => kept.get(key) ?? null)
  vi.spyOn(KxSharedPrefsUtil, 'setString').mockImplementation(async (key, text) => void kept.set(key, text))
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockImplementation(async () => isOnline)
  vi.spyOn(KxToastWidget, 'showWarning').mockImplementation((text) => void told.push(text))
  vi.spyOn(KxToastWidget, 'showError').mockImplementation((text) => void told.push(text))
  session.user = new UserModel({ token: 'one' })
  told = []
  isOnline = true
})

/** Each look sees what it is told here, the first one before anything is sent; the last answer stays. */
function order(answer: string | Error, ...looks: (Trace<string>[] | Error)[]) {
  return {
    wish: 'a bonus',
    send: vi.fn(async () => {
      if (answer instanceof Error) throw answer
      return answer
    }),
    look: vi.fn(async () => {
      const seen = looks.length > 1 ? looks.shift()! : looks[0]!
      if (seen instanceof Error) throw seen
      return seen
    }),
    done: toldOf,
  } satisfies Order<string>
}

async function ended(placed: Promise<unknown>, time = 30_000) {
  await vi.advanceTimersByTimeAsync(time)
  return placed
}

const old = [trace('1')]
const both = [trace('2'), trace('1')]

test.each<[string, string | Error, (Trace<string>[] | Error)[], string, string]>([
  ['an answer counts', 'bonus 2', [old], 'done', 'now: bonus 2'],
  ['a refusal stands', REFUSED, [old], 'refused', 'Claimed already'],
  ['the refusal of a second sending hides a success', REFUSED, [old, both], 'done', 'now: bonus 2'],
  ['a lost call may still be at work', LOST, [old, old, both], 'done', 'now: bonus 2'],
  ['what another phone got before is not it', LOST, [old], 'unbooked', 'order_unbooked'],
  ['the server is asked until it answers', LOST, [old, LOST, LOST, both], 'done', 'now: bonus 2'],
])('%s', async (_, answer, looks, ending, words) => {
  expect(await ended(place(order(answer, ...looks)))).toBe(ending)
  expect(told).toEqual([words])
})

test('without a line it is said at once, and nothing goes out', async () => {
  isOnline = false
  const bonus = order('bonus 2', LOST)
  expect(await place(bonus)).toBe('unsent')
  expect([told, bonus.send.mock.calls.length]).toEqual([['order_unsent'], 0])
})

test('what nobody knows is settled and told when there is a line again', async () => {
  const bonus = order(LOST, old)
  bonus.send.mockImplementation(async () => {
    isOnline = false
    bonus.look.mockRejectedValue(LOST)
    throw LOST
  })
  expect(await ended(place(bonus), 10_000)).toBe('unknown')
  await vi.advanceTimersByTimeAsync(10 * 60_000)
  expect(told).toEqual(['order_unknown'])

  isOnline = true
  bonus.look.mockResolvedValue(both)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(told).toEqual(['order_unknown', 'late: bonus 2'])
})

test('a second tap on the same wish waits for the first, and after a restart looks before it sends', async () => {
  const hangs = { ...order('', old), wish: 'a hanging tip' }
  hangs.send.mockReturnValue(new Promise(() => {}))
  void place(hangs)
  await vi.advanceTimersByTimeAsync(1000)
  expect(await place(hangs)).toBe('dropped')

  // The device keeps it; what is under way is forgotten.
  for (const [key, text] of kept) kept.set(key, text.replace('a hanging tip', 'a tip'))
  const again = { ...order('bonus 3', both), wish: 'a tip' }
  expect(await place(again)).toBe('done')
  expect([told, again.send.mock.calls.length]).toEqual([['before: bonus 2'], 0])
})

test('after a restart, too, the player hears what became of an order that nobody can tell about yet', async () => {
  kept.set('orders_0', JSON.stringify({ 'an old tip': { sent: Date.now(), known: ['1'] } }))
  const tip = { ...order('', LOST), wish: 'an old tip', isRepeatable: true }
  expect([await place(tip), await place(tip), told.splice(0)]).toEqual([
    'unknown',
    'unknown',
    ['order_unknown', 'order_unknown'],
  ])
  tip.look.mockResolvedValue(both)
  await vi.advanceTimersByTimeAsync(60_000)
  expect([told, tip.send.mock.calls.length]).toEqual([['late: bonus 2'], 0])
})

test('money that was sent before an outage of hours is not sent again', async () => {
  const doubt = { sent: Date.now() - 5 * 3_600_000, known: ['1'], about: {} }
  kept.set('orders_0', JSON.stringify({ 'a tip': doubt }))
  const tip = { ...order('', both), wish: 'a tip', isRepeatable: true }
  expect([await place(tip), tip.send.mock.calls.length, told]).toEqual(['done', 0, ['before: bonus 2']])
})

test('a code that never arrived goes out again, though another one has been redeemed since', async () => {
  const since = { 'code A': { sent: Date.now(), known: ['1'] }, 'code C': { sent: Date.now(), known: ['1'] } }
  kept.set('orders_0', JSON.stringify(since))
  const all = [trace('3'), ...both]
  const code = { ...order('A itself', all), wish: 'code A', isTakenOnce: true }
  expect([await place(code), code.send.mock.calls.length, told.splice(0)]).toEqual([
    'done',
    1,
    ['now: A itself'],
  ])
  // One that had arrived is refused now, and was paid all the same.
  expect(await place({ ...order(REFUSED, all), wish: 'code C', isTakenOnce: true })).toBe('done')
  expect(told).toEqual(['now: bonus 2'])
})

test('a code that is refused does not take the bonus of one that was redeemed since', async () => {
  kept.set('orders_0', JSON.stringify({ 'code A': { sent: Date.now(), known: ['1'] } }))
  await place({ ...order('B itself', old, both), wish: 'code B', isTakenOnce: true })
  expect(await ended(place({ ...order(REFUSED, both), wish: 'code A', isTakenOnce: true }))).toBe('refused')
  expect(told).toEqual(['now: B itself', 'Claimed already'])
})

test('who is online does not read that he is offline when the check beforehand fails', async () => {
  const prepare = () => Promise.reject(LOST)
  expect(await place({ ...order('', old), prepare })).toBe('unbooked')
  expect(told).toEqual(['order_unbooked'])
})

test('money that arrives after it was given up is not sent again', async () => {
  const tip = { ...order(LOST, old), isRepeatable: true }
  expect(await ended(place(tip))).toBe('unbooked')
  tip.look.mockResolvedValue(both)
  expect(await ended(place(tip))).toBe('done')
  expect([told, tip.send.mock.calls.length]).toEqual([['order_unbooked', 'before: bonus 2'], 1])
})

test('an answer that speaks of an older order tells that nothing has gone out again', async () => {
  await place({ ...order('1', old), keyOf: (key) => key })
  expect(told).toEqual(['before: 1'])
})

test('a player who has left hears nothing, and nobody asks for him', async () => {
  const bonus = order(LOST, old)
  bonus.send.mockImplementation(async () => {
    session.user = new UserModel({ token: 'other' })
    throw LOST
  })
  expect([await ended(place(bonus)), told, bonus.look.mock.calls.length]).toEqual(['dropped', [], 1])
})
