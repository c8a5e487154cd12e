import { reactive, shallowReactive } from 'vue'
import { reportError } from './logger'

/** Resolves with `result` after a time in milliseconds. */
export const sleep = <T = void>(time: number, result?: T) =>
  new Promise<T>((done) => setTimeout(done, time, result))

/** Lets requests run without waiting for them. Errors are reported. */
export function inBackground(...loads: Promise<unknown>[]) {
  for (const load of loads) load.catch(reportError)
}

/**
 * Makes a function that uses only the answer of the newest request. With `const newest = latest()`, call
 * `await newest(load(tab), (games) => (this.games = games))`. Answers and errors of older requests are ignored. The
 * function resolves with whether its request was the newest.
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
  /** After `drop()`, the answer of a pending request is ignored. */
  return Object.assign(run, { drop: () => void newest++ })
}

/** Calls that are made while a request is pending share its answer: `fetch = shared(() => load())`. */
export function shared<T>(ask: () => Promise<T>) {
  let running: Promise<T> | null = null
  const run = () => {
    if (running) return running
    const mine = ask().finally(() => {
      if (running === mine) running = null
    })
    return (running = mine)
  }
  /** After `drop()`, the next call sends a new request: the pending one may return outdated data. */
  return Object.assign(run, { drop: () => void (running = null) })
}

/** Runs one call at a time. While it runs, further calls do nothing and return `undefined`. */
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

/** How long a player needs to see that something has moved or appeared, in milliseconds. Until then, taps are ignored. */
export const TIME_TO_SEE = 500
/** How long a removal that gets no answer keeps the player from removing other rows, in milliseconds. */
const ROW_LIMIT = 5000

/**
 * For buttons that remove their row from a list: `removing(row, () => remove(row))`. Runs one call at a time. When it is
 * done, the next row moves under the finger, so `busy` stays true a little longer, and further calls do nothing.
 */
export function oneRowAtATime<Row>() {
  const state = shallowReactive({ busy: false, row: undefined as Row | undefined })
  const run = async (row: Row, work: () => Promise<unknown>) => {
    if (state.busy) return
    Object.assign(state, { busy: true, row })
    try {
      await Promise.race([work(), sleep(ROW_LIMIT)])
    } finally {
      state.row = undefined
      setTimeout(() => (state.busy = false), TIME_TO_SEE)
    }
  }
  return Object.defineProperties(run, {
    busy: { get: () => state.busy },
    row: { get: () => state.row },
  }) as typeof run & { readonly busy: boolean; readonly row: Row | undefined }
}

const REST = 500

/** Returns a function that runs `work` at once. Further calls within 500 ms lead to a single run after that time. */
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
