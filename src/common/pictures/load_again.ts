import { onConnections } from '@/platform/connectivity'
import { renewAddress } from './asset_url'
import { loadPicture } from './kx_image_cache'

/** When to retry, in milliseconds after the failure. After these, it only retries when the phone is online again. */
const TRIES = [3000, 15_000, 60_000]

/**
 * Calls `show` again when the phone is online again. Also calls it at the times in `TRIES`, because a weak connection
 * isn't reported as offline. Stops when `show` resolves with `true`, or when the returned function is called.
 */
export function retryLater(show: () => Promise<boolean>): () => void {
  const ask = async () => void ((await show()) && stop())
  const timers = TRIES.map((time) => setTimeout(ask, time))
  const stopListening = onConnections(([first]) => first !== 'none' && void ask())
  function stop() {
    timers.forEach(clearTimeout)
    stopListening()
  }
  return stop
}

/** Loads a failed picture again later. Hides it until then: browsers would show the icon for a broken picture. */
function retryImage(image: HTMLImageElement) {
  const { src, style } = image
  style.visibility = 'hidden'
  image.addEventListener('load', () => (style.visibility = ''), { once: true })
  const isLeft = () => !image.isConnected || image.src !== src
  retryLater(async () => {
    if (isLeft()) return true
    const isThere = await loadPicture(src)
    if (isThere && !isLeft()) image.src = src
    return isThere
  })
}

/** Whether a picture is built into the app. */
export const isOwn = (address: string) => address.startsWith(`${location.origin}/assets/`)

/** Retries a picture from another server: `<img @error="loadAgain">`. Built-in pictures are retried without this. */
export function loadAgain({ target }: Event) {
  const image = target as HTMLImageElement
  if (!isOwn(image.src)) retryImage(image)
}

const lostBackgrounds = new Set<string>()

/** Returns the rules of a style sheet, or none if it failed to load: reading them throws an error then. */
function rulesOf(sheet: CSSStyleSheet): Iterable<CSSRule> {
  try {
    return sheet.cssRules
  } catch {
    return []
  }
}

/** Loads a built-in picture again wherever it is shown, including inline styles and style sheets. */
function reloadPicture(path: string) {
  renewAddress(path)
  const renewed = (css: string) => css.replaceAll(path, `${path}#`)
  for (const element of document.querySelectorAll<HTMLElement>(`[style*="${path}"]`))
    element.style.cssText = renewed(element.style.cssText)
  for (const sheet of document.styleSheets) {
    Array.from(rulesOf(sheet), ({ cssText }, i) => {
      if (!cssText.includes(path)) return
      sheet.deleteRule(i)
      sheet.insertRule(renewed(cssText), i)
    })
  }
}

function retryBackground(address: string) {
  if (lostBackgrounds.has(address)) return
  lostBackgrounds.add(address)
  retryLater(async () => {
    const isThere = await loadPicture(address)
    if (isThere && lostBackgrounds.delete(address)) reloadPicture(new URL(address).pathname)
    return isThere
  })
}

/** Retries all built-in pictures that fail to load, in images as well as in CSS backgrounds. */
export function followOwnPictures() {
  const retryFailed = ({ target }: Event) => {
    if (target instanceof HTMLImageElement && isOwn(target.src)) retryImage(target)
  }
  // `error` events don't bubble, so they are captured. CSS backgrounds have no events: their requests are observed.
  document.addEventListener('error', retryFailed, true)
  const fetched = new PerformanceObserver((list) => {
    for (const entry of list.getEntries() as PerformanceResourceTiming[]) {
      const isLost = !entry.decodedBodySize || entry.responseStatus >= 400
      if (isLost && entry.initiatorType === 'css' && isOwn(entry.name)) retryBackground(entry.name)
    }
  })
  fetched.observe({ type: 'resource', buffered: true })
}
