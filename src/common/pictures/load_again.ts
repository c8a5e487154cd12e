import { onConnections } from '@/platform/connectivity'
import { renewAddress } from './asset_url'
import { loads } from './kx_image_cache'

/** In milliseconds, from the failure on. A server that has no such picture is not asked for ever. */
const TRIES = [3000, 15_000, 60_000]

/**
 * What failed is asked for again when there is a line, and a few times meanwhile: a weak one fails without a word. `show`
 * tells whether it has come. Ends then, with the view, or with the returned function.
 */
export function askAgain(show: () => Promise<boolean>): () => void {
  const ask = async () => void ((await show()) && stop())
  const timers = TRIES.map((time) => setTimeout(ask, time))
  const stopListening = onConnections(([first]) => first !== 'none' && void ask())
  function stop() {
    timers.forEach(clearTimeout)
    stopListening()
  }
  return stop
}

/** Until it has come its place stays empty, where a browser would draw a torn picture. */
function waitFor(image: HTMLImageElement) {
  const { src, style } = image
  style.visibility = 'hidden'
  image.addEventListener('load', () => (style.visibility = ''), { once: true })
  const isLeft = () => !image.isConnected || image.src !== src
  askAgain(async () => {
    if (isLeft()) return true
    const isThere = await loads(src)
    if (isThere && !isLeft()) image.src = src
    return isThere
  })
}

/** It is built in, and lies where the app does. */
export const isOwn = (address: string) => address.startsWith(`${location.origin}/assets/`)

/** For plain images that may come from elsewhere, `@error="loadAgain"`. */
export function loadAgain({ target }: Event) {
  const image = target as HTMLImageElement
  if (!isOwn(image.src)) waitFor(image)
}

const lostBackgrounds = new Set<string>()

/** A style sheet that failed to load throws when it is asked for its rules. */
function rulesOf(sheet: CSSStyleSheet): Iterable<CSSRule> {
  try {
    return sheet.cssRules
  } catch {
    return []
  }
}

/** Also where the address was written down once, as in style sheets. */
function drawAnew(path: string) {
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

function waitForBackground(address: string) {
  if (lostBackgrounds.has(address)) return
  lostBackgrounds.add(address)
  askAgain(async () => {
    const isThere = await loads(address)
    if (isThere && lostBackgrounds.delete(address)) drawAnew(new URL(address).pathname)
    return isThere
  })
}

/** Does so for all of the built-in pictures, which a browser fetches as they are needed. */
export function followOwnPictures() {
  const failed = ({ target }: Event) => {
    if (target instanceof HTMLImageElement && isOwn(target.src)) waitFor(target)
  }
  // These events don't bubble, and backgrounds have none.
  document.addEventListener('error', failed, true)
  const fetched = new PerformanceObserver((list) => {
    for (const entry of list.getEntries() as PerformanceResourceTiming[]) {
      const isLost = !entry.decodedBodySize || entry.responseStatus >= 400
      if (isLost && entry.initiatorType === 'css' && isOwn(entry.name)) waitForBackground(entry.name)
    }
  })
  fetched.observe({ type: 'resource', buffered: true })
}
