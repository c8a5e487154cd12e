/*
 * Checks what the request helpers, `countdown` and the event bus do when calls overlap or the
 * clock jumps. Requests are imitated by promises that settle a few milliseconds later, so answers
 * can come in another order than the calls. The tests that depend on longer times use vitest's
 * fake timers and restore the real ones in their last line.
 */
import { expect, test, vi } from 'vitest'
import { countdown } from './countdown'
import { EventBusUtils, EventMessage } from './event_bus'
import { latest, shared, oneAtATime, oneRowAtATime, sleep } from './requests'

const answer = (text: string, after: number) =>
  new Promise<string>((done, fail) =>
    setTimeout(() => (text ? done(text) : fail(new Error('refused'))), after),
  )

test('only the newest answer is used, and only its failure is reported', async () => {
  const newest = latest()
  const used: string[] = []
  const use = (text: string) => used.push(text)
  // All three start before any settles, so the third is the newest. The second resolves with
  // `false` instead of rejecting; otherwise `Promise.all` would fail.
  const all = await Promise.all([
    newest(answer('slow', 30), use),
    newest(answer('', 5), use),
    newest(answer('new', 1), use),
  ])
  expect([used, all]).toEqual([['new'], [false, false, true]])
  await expect(newest(answer('', 1), use)).rejects.toThrow('refused')
  const dropped = newest(answer('late', 5), use)
  newest.drop()
  expect([await dropped, used]).toEqual([false, ['new']])
})

test('a call during a request shares its answer or failure, unless something has changed since', async () => {
  let count = 0
  // `count` rises with each request that is really sent, so it shows which calls shared one.
  const ask = shared(() => answer(['', 'old', 'new', 'last'][count++]!, 5))
  const failed = [ask(), ask()].map((request) => request.catch(() => 'failed'))
  expect(await Promise.all(failed)).toEqual(['failed', 'failed'])

  const before = [ask(), ask()]
  ask.drop()
  const after = ask()
  // The last `ask()` is called before anything settles, so it joins the request sent after
  // `drop()`.
  expect(await Promise.all([...before, after, ask()])).toEqual(['old', 'old', 'new', 'new'])
  expect([await ask(), count]).toEqual(['last', 4])
})

test('one payment runs at a time, and another can follow a failed one', async () => {
  const one = oneAtATime()
  const pay = vi.fn<() => Promise<string>>(() => answer('', 5))
  const first = one(pay)
  expect([one.busy, await one(pay)]).toEqual([true, undefined])
  await expect(first).rejects.toThrow('refused')
  expect([one.busy, pay.mock.calls.length]).toEqual([false, 1])
  expect(await one(() => answer('paid', 1))).toBe('paid')
})

test('while a row is removed, and until the player has seen the next one move up, no other row can be', async () => {
  vi.useFakeTimers()
  const removing = oneRowAtATime<string>()
  const remove = vi.fn<() => Promise<void>>(() => sleep(400))
  const first = removing('a', remove)
  expect([removing.busy, removing.row]).toEqual([true, 'a'])
  await vi.advanceTimersByTimeAsync(400)
  await first
  // At 400 ms the row is cleared, but `busy` lasts 500 ms more, so this call does nothing.
  await removing('b', remove)
  expect([removing.row, remove.mock.calls.length]).toEqual([undefined, 1])
  await vi.advanceTimersByTimeAsync(500)
  void removing('b', () => new Promise(() => {}))
  expect(removing.row).toBe('b')
  // The removal of "b" never settles, so its limit of 5000 ms and the 500 ms after it must pass.
  await vi.advanceTimersByTimeAsync(5500)
  void removing('c', remove)
  expect(removing.row).toBe('c')
  vi.useRealTimers()
})

test('a countdown follows the clock, also past a sleep, but not back', () => {
  vi.useFakeTimers({ now: 0 })
  const seen: number[] = []
  countdown(59, (left) => seen.push(left))
  vi.advanceTimersByTime(2010)
  // The clock jumps from 2 s to 50 s without a tick, so the next value is 59 - 50 = 9, not 56.
  vi.setSystemTime(50_000)
  vi.advanceTimersByTime(1000)
  vi.advanceTimersByTime(20_000)
  expect(seen.slice(0, 5)).toEqual([59, 58, 57, 9, 8])
  countdown(59, (left) => seen.push(left))
  vi.setSystemTime(-86_400_000)
  vi.advanceTimersByTime(1010)
  expect(seen.at(-1)).toBe(58)
  vi.advanceTimersByTime(60_000)
  expect(seen.at(-1)).toBe(0)
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})

test('events arrive after the firing code, in order, at those who listened then', async () => {
  const heard: unknown[] = []
  EventBusUtils.fire('login', { type: 1 })
  const stop = EventBusUtils.listen({
    login: ({ type }) => heard.push(type),
    logout: () => stop(),
  })
  EventBusUtils.fire('login', { type: 2 })
  // The object with the handlers inherits a `constructor`, though nobody listens for that event.
  EventBusUtils.getInstance().fire(new EventMessage('constructor'))
  EventBusUtils.fire('logout')
  // Fired before anything is delivered, but `logout` comes first and ends the listening, so 3 is
  // not heard.
  EventBusUtils.fire('login', { type: 3 })
  expect(heard).toEqual([])
  await Promise.resolve()
  expect(heard).toEqual([2])
})
