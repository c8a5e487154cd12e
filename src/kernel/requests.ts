import { reactive } from 'vue'
import { reportError } from './logger'

/** Resolves with `result` after a time in milliseconds. */
export const sleep = <T = void>(time: number, result?: T) =>
  new Promise<T>((done) => setTimeout(done, time, result))

/** Begins what nobody waits for. What fails keeps what was there before. */
export function inBackground(...loads: Promise<unknown>[]) {
  for (const load of loads) load.catch(reportError)
}

/**
 * Uses the newest answer only: `await newest(load(tab), (games) => (this.games = games))`.
 * Answers and failures of older requests are dropped; the result tells whether this one counted.
 */
export function latest() {
  let newest = 0
  const run = async <T>(request: Promise<T>, use: (answer: T) => void): Promise<boolean> => {
    const mine = ++newest
    try {
      const answer = await request
      if (mine !== newest) return false
      use(answer)
      return true
    } catch (error) {
      if (mine !== newest) return false
      throw error
    }
  }
  /** Forgets whatever is still on its way. */
  return Object.assign(run, { drop: () => void newest++ })
}

/** Whoever asks while a request is on its way gets that one's answer: `fetch = shared(() => load())`. */
export function shared<T>(ask: () => Promise<T>) {
  let running: Promise<T> | null = null
  const run = () => {
    if (running) return running
    const mine = ask().finally(() => {
      if (running === mine) running = null
    })
    return (running = mine)
  }
  /** What is on its way was asked before something changed: the next one asks anew. */
  return Object.assign(run, { drop: () => void (running = null) })
}

/** Lets one run at a time: while one is busy, a further call does nothing and gives nothing. */
export function oneAtATime() {
  const state = reactive({ busy: false })
  const run = async <T>(work: () => Promise<T>): Promise<T | undefined> => {
    if (state.busy) return undefined
    state.busy = true
    try {
      return await work()
    } finally {
      state.busy = false
    }
  }
  return Object.defineProperty(run, 'busy', { get: () => state.busy }) as typeof run & {
    readonly busy: boolean
  }
}

/** `oneAtATime()` for each of many: `ending(token, () => end(token))`, and `ending.has(token)` while it runs. */
export function singleEach<Key>() {
  const busy = reactive(new Set<unknown>())
  const run = async <T>(key: Key, work: () => Promise<T>): Promise<T | undefined> => {
    if (busy.has(key)) return undefined
    busy.add(key)
    try {
      return await work()
    } finally {
      busy.delete(key)
    }
  }
  return Object.assign(run, { has: (key: Key) => busy.has(key) })
}

const REST = 500

/** Runs at once, and however often it is asked for in a burst, again only after a rest. */
export function throttled(work: () => void) {
  let resting = false
  let askedAgain = false
  return function run() {
    askedAgain = resting
    if (resting) return
    resting = true
    setTimeout(() => {
      resting = false
      if (askedAgain) run()
    }, REST)
    work()
  }
}
