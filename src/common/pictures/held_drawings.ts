import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { isLineSpared } from '@/platform/connectivity'
import { isOwn } from './load_again'

const SHOWN = 'shownDrawings'
/** Each takes some 40 KB of memory. */
const LIMIT = 160

/** By their addresses, the one that was shown last at the end. Those of earlier runs are null until they are read. */
const held = new Map<string, HTMLImageElement | null>()

const read = (address: string) => Object.assign(new Image(), { src: address })

/**
 * A browser forgets a drawing with the page that showed it. To read all of them anew keeps a cheap phone busy for longer
 * than it takes to build that page.
 */
export async function holdDrawings() {
  const shown = ({ target }: Event) => {
    if (!(target instanceof HTMLImageElement) || !isOwn(target) || !target.src.endsWith('.svg')) return
    const { src } = target
    const image = held.get(src) ?? read(src)
    held.delete(src)
    held.set(src, image)
    if (held.size > LIMIT) held.delete(held.keys().next().value!)
  }
  // These events don't bubble.
  document.addEventListener('load', shown, true)
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) void KxSharedPrefsUtil.setStringList(SHOWN, [...held.keys()])
  })
  for (const address of (await KxSharedPrefsUtil.getStringList(SHOWN)) ?? []) held.set(address, null)
}

/** One by one, each would wait for the line. */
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
