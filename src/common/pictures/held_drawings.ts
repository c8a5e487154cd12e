import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { isLineSpared } from '@/platform/connectivity'
import { isOwn } from './load_again'

const SHOWN = 'shownDrawings'
/** Each takes some 75 KB of memory. */
const LIMIT = 60

/** By their addresses, the one that was shown last at the end. Those of earlier runs are null until they are read. */
const held = new Map<string, HTMLImageElement | null>()

const read = (address: string) => Object.assign(new Image(), { src: address })

/**
 * Holds on to the drawings that were shown last. A browser forgets them with the page that showed them, and to read them
 * anew keeps a cheap phone busy for longer than it takes to build that page.
 */
export async function holdDrawings() {
  const hold = (address: string) => {
    if (!isOwn(address) || !address.endsWith('.svg')) return
    const image = held.get(address) ?? read(address)
    held.delete(address)
    held.set(address, image)
    if (held.size > LIMIT) held.delete(held.keys().next().value!)
  }
  // These events don't bubble, and backgrounds have none.
  const loaded = ({ target }: Event) => target instanceof HTMLImageElement && hold(target.src)
  document.addEventListener('load', loaded, true)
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

/** One by one, each would wait for the answer to the one before. */
const AT_ONCE = 6

/** Reads what the player has seen in earlier runs, whenever the app is idle: his pages open with their drawings. */
export async function readDrawingsAhead() {
  const unread = [...held.keys()].filter((address) => !held.get(address))
  while (unread.length) {
    await new Promise((idle) => requestIdleCallback(idle))
    if (isLineSpared()) return
    const next = unread.splice(-AT_ONCE).map(async (address) => {
      if (held.get(address) !== null) return
      const image = read(address)
      held.set(address, image)
      // A newer release may lack it.
      await image.decode().catch(() => held.delete(address))
    })
    await Promise.all(next)
  }
}
