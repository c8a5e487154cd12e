export type PlatformState = 'resumed' | 'inactive' | 'hidden' | 'paused'

const ORDER: PlatformState[] = ['resumed', 'inactive', 'hidden', 'paused']

/**
 * Tells each step between the foreground and the background, one at a time and in order. The web view reports
 * the same signs as a browser: the window's focus and the document's visibility.
 */
export function onLifecycle(moved: (now: PlatformState, before: PlatformState) => void): () => void {
  let now: PlatformState = 'resumed'
  const go = (target: PlatformState) => {
    while (now !== target) {
      const before = now
      now = ORDER[ORDER.indexOf(now) + Math.sign(ORDER.indexOf(target) - ORDER.indexOf(now))]!
      moved(now, before)
    }
  }
  const look = () => go(document.hidden ? 'paused' : document.hasFocus() ? 'resumed' : 'inactive')
  // The focus that moves into a game's frame leaves the window, but not the app.
  const lookLater = () => setTimeout(look)
  document.addEventListener('visibilitychange', look)
  addEventListener('focus', look)
  addEventListener('blur', lookLater)
  return () => {
    document.removeEventListener('visibilitychange', look)
    removeEventListener('focus', look)
    removeEventListener('blur', lookLater)
  }
}
