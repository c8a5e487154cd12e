import { logger, LogLevel } from '@/kernel/logger'
import { download } from '@/platform/files'
import { scrollEnd } from '../lists/scrolling'
import type { PictureStore } from './picture_store.worker'

const WEEK = 604_800_000
/** How long to wait for a picture's stored copy before loading it from the network, in milliseconds. */
const COPY_LIMIT = 1000
/** Like `COPY_LIMIT`, but after the network has failed. It is longer, because the store may have to start first. */
const LAST_COPY_LIMIT = 5000
/** How many pictures stay in memory, so that a list can be scrolled back through a few screens. */
const HELD = 300

type Asked<K extends keyof PictureStore> = ReturnType<PictureStore[K]>
type Store = <K extends keyof PictureStore>(work: K, ...about: Parameters<PictureStore[K]>) => Asked<K>

/** The addresses of all pictures that have a copy on the device; none until the store has started. */
const known = new Set<string>()
/**
 * The pictures in memory, by address, the least recently used first. A browser drops pictures that are no longer
 * shown, so a list would load them again whenever it is scrolled back.
 */
const held = new Map<string, { url: string; image: HTMLImageElement }>()
/** The pictures that have yet to be stored. `isRenewal`: whether the picture replaces a copy that is too old. */
const waiting = new Map<string, { isRenewal: boolean }>()
const unreadable = new Set<string>()

const idle = async () => {
  await new Promise<unknown>((done) =>
    'requestIdleCallback' in window ? requestIdleCallback(done, { timeout: 2000 }) : setTimeout(done, 200),
  )
  await scrollEnd()
}

/** Resolves when nothing has been loaded for half a second, or after 10 s. */
async function waitForQuietNetwork() {
  const start = performance.now()
  let last = start
  const arrivals = new PerformanceObserver(() => (last = performance.now()))
  arrivals.observe({ type: 'resource' })
  while (performance.now() < Math.min(last + 500, start + 10_000))
    await new Promise((done) => setTimeout(done, 100))
  arrivals.disconnect()
}

let started: Promise<Store | null> | undefined
/** Starts the store of pictures on first use, not at the start of the app, because its code is large. */
function store() {
  return (started ??= (async () => {
    // Without HTTPS, a browser can't store files.
    if (globalThis.isSecureContext === false) return null
    const worker = new Worker(new URL('./picture_store.worker.ts', import.meta.url), { type: 'module' })
    const ask = ((...message) =>
      new Promise((done, fail) => {
        const { port1, port2 } = new MessageChannel()
        port1.onmessage = ({ data }) => {
          port1.close()
          if ('error' in data) fail(new Error(data.error))
          else done(data.result)
        }
        worker.onerror = () => fail(new Error('The picture store cannot start'))
        worker.postMessage(message, [port2])
      })) as Store
    try {
      for (const address of await ask('all')) known.add(address)
      return ask
    } catch (error) {
      worker.terminate()
      logger.log(LogLevel.w, `Pictures are not kept on this device: ${String(error)}`)
      return null
    }
  })())
}

function release(address: string) {
  const found = held.get(address)
  held.delete(address)
  if (found && found.url !== address) URL.revokeObjectURL(found.url)
}

function hold(address: string, url: string) {
  release(address)
  held.set(address, { url, image: Object.assign(new Image(), { src: url }) })
  if (held.size > HELD) release(held.keys().next().value!)
}

async function openCopy(address: string): Promise<string | null> {
  const file = await (await store())?.('open', address).catch(() => null)
  const other = held.get(address)
  if (other && other.url !== address) return other.url
  if (!file) {
    known.delete(address)
    return null
  }
  const url = URL.createObjectURL(file)
  hold(address, url)
  if (Date.now() - file.lastModified > WEEK) storeLater(address, { isRenewal: true })
  return url
}

/** Resolves with `instead` if there is no copy, or if the store takes too long: another tab may be using it. */
function inTime<T>(copy: Promise<string | null>, limit: number, instead: T) {
  const late = new Promise<T>((done) => setTimeout(done, limit, instead))
  return Promise.race([
    copy.then(
      (found) => found ?? instead,
      () => instead,
    ),
    late,
  ])
}

async function storeWaiting() {
  // Lets the pictures on the screen load first, because the store's code is larger than all of them.
  if (!started) await waitForQuietNetwork()
  await idle()
  const ask = await store()
  if (!ask) return waiting.clear()
  for (const [address, { isRenewal }] of waiting) {
    const { origin } = new URL(address, location.href)
    try {
      // Skips pictures that are stored already. Until the store has started, the app doesn't know them.
      const isKept = known.has(address) && !isRenewal
      if (!isKept && !unreadable.has(origin)) await storePicture(ask, address, isRenewal)
    } catch (error) {
      // This error means that the server lets web pages show its pictures, but not read and store them.
      if (error instanceof TypeError && navigator.onLine) unreadable.add(origin)
    }
    await idle()
    waiting.delete(address)
  }
}

async function storePicture(ask: Store, address: string, isRenewal: boolean) {
  // `force-cache` takes a picture that was just shown from the browser's cache, instead of downloading it again.
  const picture = await download(address, { cache: isRenewal ? 'no-cache' : 'force-cache' })
  const gone = await ask('keep', address, picture, pictureCache.limit)
  if (isRenewal) release(address)
  known.add(address)
  for (const each of gone) known.delete(each)
}

function storeLater(address: string, { isRenewal = false } = {}) {
  if (waiting.has(address)) return
  waiting.set(address, { isRenewal })
  if (waiting.size === 1) void storeWaiting()
}

/** Stores pictures from the network on the device, so that they also show offline and are loaded only once. */
export const pictureCache = {
  /** How much all stored pictures may take, in bytes. */
  limit: 96 * 2 ** 20,

  /** Returns the address from which to show a picture: that of its stored copy, or `address` if there is none. */
  find(address: string): string | Promise<string> {
    const found = held.get(address)
    if (!found) return known.has(address) ? inTime(openCopy(address), COPY_LIMIT, address) : address
    held.delete(address)
    held.set(address, found)
    return found.url
  },

  /** Finds the stored copy of a picture that failed to load; `null` if there is none. */
  copy(address: string) {
    const copy = store().then(() => (known.has(address) ? openCopy(address) : null))
    return inTime(copy, LAST_COPY_LIMIT, null)
  },

  /** Call this when a picture was loaded from the network. It stays in memory, and is stored on the device later. */
  keep(address: string) {
    if (!held.has(address)) hold(address, address)
    if (!known.has(address) && address.startsWith('http')) storeLater(address)
  },

  /** Call this when a stored copy can't be shown. Deletes the copy. */
  async drop(address: string) {
    known.delete(address)
    release(address)
    const ask = await store()
    await ask?.('drop', address)
  },
}
