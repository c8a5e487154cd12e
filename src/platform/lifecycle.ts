import { isNative } from './native'

export type PlatformState = 'resumed' | 'inactive' | 'hidden' | 'paused'

const ORDER: PlatformState[] = ['resumed', 'inactive', 'hidden', 'paused']

/** Tells each step between the foreground and the background, one at a time and in order. */
export function onLifecycle(moved: (now: PlatformState, before: PlatformState) => void) {
  let now: PlatformState = 'resumed'
  const go = (target: PlatformState) => {
    while (now !== target) {
      const before = now
      now = ORDER[ORDER.indexOf(now) + Math.sign(ORDER.indexOf(target) - ORDER.indexOf(now))]!
      moved(now, before)
    }
  }
  if (isNative) {
    // The window's focus tells less there: a web view above the app takes it, too.
    void import('@capacitor/app').then(({ App }) => {
      void App.addListener('pause', () => go('inactive'))
      void App.addListener('appStateChange', ({ isActive }) => go(isActive ? 'resumed' : 'paused'))
    })
    return
  }
  const look = () => go(document.hidden ? 'paused' : document.hasFocus() ? 'resumed' : 'inactive')
  document.addEventListener('visibilitychange', look)
  addEventListener('focus', look)
  // The focus that moves into a game's frame leaves the window, but not the app.
  addEventListener('blur', () => setTimeout(look))
}

/** Ends the app, so that the next start runs what has been downloaded. A browser starts it again at once. */
export async function endApp() {
  if (!isNative) return location.reload()
  const { App } = await import('@capacitor/app')
  await App.exitApp()
}
