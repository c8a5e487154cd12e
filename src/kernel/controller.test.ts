/*
 * Checks that controllers start, run and close in step with what owns them, be it another
 * controller or the pages known to the locator. `Counter` logs its hooks and watcher calls in one
 * array, which shows both what ran and in which order. The first two tests move fake time forward
 * to drive its timers.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { closeController, Controller, startController } from './controller'
import { locator } from './locator'

declare module './locator' {
  interface Controllers {
    Counter: Counter
  }
}

class Counter extends Controller {
  count = 0
  log: string[] = []
  get even() {
    return this.count % 2 === 0
  }
  override onInit() {
    this.log.push('init')
    this.every(10, () => this.count++)
    this.watch(
      () => this.even,
      (even) => this.log.push(`even ${even}`),
    )
  }
  override onReady() {
    this.log.push('ready')
  }
  override onClose() {
    this.log.push('close')
  }
  later = (work: () => void) => this.after(10, work)
}

class Owner extends Controller {
  readonly counter = this.part(new Counter())
  /**
   * `part()` is protected, so this lets a test add a part after the owner has started.
   */
  add = () => this.part(new Counter())
}

afterEach(() => {
  // Closes the controllers while the fake timers are still in place, because their intervals were
  // created with those.
  locator.clear()
  vi.useRealTimers()
})

test('what a controller starts ends with it', async () => {
  vi.useFakeTimers()
  const counter = locator.put('Counter', () => new Counter())
  const late = vi.fn<() => void>()
  await vi.advanceTimersByTimeAsync(10)
  expect(counter.log).toEqual(['init', 'ready', 'even false'])
  counter.later(late)
  locator.clear()
  await vi.advanceTimersByTimeAsync(100)
  // 2 is even, so a watcher that still ran would log `even true`.
  counter.count = 2
  await nextTick()
  counter.later(late)
  await vi.advanceTimersByTimeAsync(100)
  expect(counter.log).toEqual(['init', 'ready', 'even false', 'close'])
  expect(late).not.toHaveBeenCalled()
})

test('a part starts and ends with its owner, also one that joins later', async () => {
  vi.useFakeTimers()
  const owner = new Owner()
  expect(owner.counter.log).toEqual([])
  startController(owner)
  const parts = [owner.counter, owner.add()]
  // Stops between the ticks at 10 and 20 ms, so each count is 1.
  await vi.advanceTimersByTimeAsync(15)
  closeController(owner)
  await vi.advanceTimersByTimeAsync(100)
  for (const { log, count } of parts)
    expect([log, count]).toEqual([['init', 'ready', 'even false', 'close'], 1])
})

test('the first registration wins, and the instance ends with its last owner', () => {
  const [page, samePageAgain] = [{}, {}]
  const first = locator.put('Counter', () => new Counter(), 'a', page)
  expect(locator.put('Counter', () => new Counter(), 'a', samePageAgain)).toBe(first)
  expect(locator.put('Counter', () => new Counter(), 'b', page)).not.toBe(first)
  // `b` loses its only owner here, while `a` is still held by `samePageAgain`.
  locator.release(page)
  expect(first.isClosed).toBe(false)
  expect(locator.isRegistered('Counter', 'b')).toBe(false)
  locator.release(samePageAgain)
  expect(first.isClosed).toBe(true)
  expect(() => locator.find('Counter', 'a')).toThrow('Counter#a')
})
