import { logger, LogLevel } from '@/kernel/logger'
import { download } from '@/platform/files'
import { calm } from '../lists/scrolling'
import type { PictureStore } from './picture_store.worker'

const WEEK = 604_800_000
/** How long a picture waits for its copy before the network is asked for it. */
const COPY_LIMIT = 1000
/** The same for one that the network doesn't have: the store may have to start first. */
const LAST_COPY_LIMIT = 5000
/** How many pictures stay in memory: a few screens of tiles, to scroll back through. */
const HELD = 300

type Asked<K extends keyof PictureStore> = ReturnType<PictureStore[K]>
type Store = <K extends keyof PictureStore>(work: K, ...about: Parameters<PictureStore[K]>) => Asked<K>

/** The addresses of all pictures that have a copy on the device; none until the store has started. */
const known = new Set<string>()
/**
 * Where the pictures in memory were shown from, by their addresses, the one not asked for longest first. A browser forgets
 * what no image has any more: a list that is flicked would load each cover anew.
 */
const held = new Map<string, { url: string; image: HTMLImageElement }>()
/** What is to be copied, and whether a copy made long ago gives way to it. */
const waiting = new Map<string, { isRenewal: boolean }>()
const unreadable = new Set<string>()

const idle = async () => {
  await new Promise<unknown>((done) =>
    'requestIdleCallback' in window ? requestIdleCallback(done, { timeout: 2000 }) : setTimeout(done, 200),
  )
  await calm()
}

/** Ends when nothing has come over the line for half a second, or after 10 s of traffic. */
async function quietLine() {
  const start = performance.now()
  let last = start
  const arrivals = new PerformanceObserver(() => (last = performance.now()))
  arrivals.observe({ type: 'resource' })
  while (performance.now() < Math.min(last + 500, start + 10_000))
    await new Promise((done) => setTimeout(done, 100))
  arrivals.disconnect()
}

let started: Promise<Store | null> | undefined
/** The store's engine is heavy: it is fetched when the first picture has been shown or has failed. */
function store() {
  return (started ??= (async () => {
    // A browser has no room for them then.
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
  if (Date.now() - file.lastModified > WEEK) keepLater(address, { isRenewal: true })
  return url
}

/** A store that is busy, gone, or another tab's keeps nobody waiting. */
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

async function keepWaiting() {
  // The store's engine is larger than all pictures of a screen: it must not come between them.
  if (!started) await quietLine()
  await idle()
  const ask = await store()
  if (!ask) return waiting.clear()
  for (const [address, { isRenewal }] of waiting) {
    const { origin } = new URL(address, location.href)
    try {
      // The first pictures of a run are shown before the store can tell that it has them.
      const isKept = known.has(address) && !isRenewal
      if (!isKept && !unreadable.has(origin)) await keepNow(ask, address, isRenewal)
    } catch (error) {
      // The server lets no page read its pictures: they show, but cannot be kept.
      if (error instanceof TypeError && navigator.onLine) unreadable.add(origin)
    }
    await idle()
    waiting.delete(address)
  }
}

async function keepNow(ask: Store, address: string, isRenewal: boolean) {
  // What was just shown comes from the browser's own cache.
  const picture = await download(address, { cache: isRenewal ? 'no-cache' : 'force-cache' })
  const gone = await ask('keep', address, picture, pictureCache.limit)
  if (isRenewal) release(address)
  known.add(address)
  for (const each of gone) known.delete(each)
}

function keepLater(address: string, { isRenewal = false } = {}) {
  if (waiting.has(address)) return
  waiting.set(address, { isRenewal })
  if (waiting.size === 1) void keepWaiting()
}

/** Network pictures on the device, so that they show without the network, and without asking it again. */
export const pictureCache = {
  /** In bytes. */
  limit: 96 * 2 ** 20,

  /** Where to load the picture from: its copy when there is one, else its own address. */
  find(address: string): string | Promise<string> {
    const found = held.get(address)
    if (!found) return known.has(address) ? inTime(openCopy(address), COPY_LIMIT, address) : address
    held.delete(address)
    held.set(address, found)
    return found.url
  },

  /** The copy of a picture whose own address failed. */
  copy(address: string) {
    const copy = store().then(() => (known.has(address) ? openCopy(address) : null))
    return inTime(copy, LAST_COPY_LIMIT, null)
  },

  /** The picture was shown from its own address: stays in memory, and gets a copy when there is time. */
  keep(address: string) {
    if (!held.has(address)) hold(address, address)
    if (!known.has(address) && address.startsWith('http')) keepLater(address)
  },

  /** The copy cannot be shown. */
  async drop(address: string) {
    known.delete(address)
    release(address)
    const ask = await store()
    await ask?.('drop', address)
  },
}
