import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { shouldSaveData } from '@/platform/connectivity'
import { isOwn } from './load_again'

const SHOWN = 'shownDrawings'
/** How many pictures are kept. Each takes about 75 KB of memory. */
const LIMIT = 60

/** The kept pictures by address, the newest at the end. `null`: shown before the app's restart, not loaded yet. */
const held = new Map<string, HTMLImageElement | null>()

const read = (address: string) => Object.assign(new Image(), { src: address })

/**
 * Keeps the most recently shown SVG pictures in memory. A browser drops them when their page closes, and loading
 * them again takes a cheap phone longer than building the page.
 */
export async function holdDrawings() {
  const hold = (address: string) => {
    if (!isOwn(address) || !address.endsWith('.svg')) return
    const image = held.get(address) ?? read(address)
    held.delete(address)
    held.set(address, image)
    if (held.size > LIMIT) held.delete(held.keys().next().value!)
  }
  // `load` events don't bubble, so they are captured. CSS backgrounds have no events, so their requests are observed.
  const holdLoaded = ({ target }: Event) => target instanceof HTMLImageElement && hold(target.src)
  document.addEventListener('load', holdLoaded, true)
  const fetched = new PerformanceObserver((list) => {
    for (const { name, initiatorType } of list.getEntries() as PerformanceResourceTiming[])
      if (initiatorType === 'css') hold(name)
  })
  fetched.observe({ type: 'resource' })
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) void KxSharedPrefsUtil.setStringList(SHOWN, [...held.keys()])
  })
  for (const address of (await KxSharedPrefsUtil.getStringList(SHOWN)) ?? []) held.set(address, null)
}

/** How many pictures are loaded at a time. One by one, each would have to wait for the previous answer. */
const AT_ONCE = 6

/** Loads the pictures from earlier runs while the app is idle, so that pages open with their pictures. */
export async function readDrawingsAhead() {
  const unread = [...held.keys()].filter((address) => !held.get(address))
  while (unread.length) {
    await new Promise((idle) => requestIdleCallback(idle))
    if (shouldSaveData()) return
    const next = unread.splice(-AT_ONCE).map(async (address) => {
      if (held.get(address) !== null) return
      const image = read(address)
      held.set(address, image)
      // Forgets a picture that can't be loaded: a newer release of the app may no longer have it.
      await image.decode().catch(() => held.delete(address))
    })
    await Promise.all(next)
  }
}
