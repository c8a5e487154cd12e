import { isNative } from './native'

export type PlatformState = 'resumed' | 'inactive' | 'hidden' | 'paused'

const ORDER: PlatformState[] = ['resumed', 'inactive', 'hidden', 'paused']

/**
 * Calls `moved` for each state that the app passes between the foreground and the background, in order. No state is
 * left out.
 */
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
    // On Android, the window's focus doesn't show whether the app is in the foreground: a web view above the app
    // takes the focus, too.
    void import('@capacitor/app').then(({ App }) => {
      void App.addListener('pause', () => go('inactive'))
      void App.addListener('appStateChange', ({ isActive }) => go(isActive ? 'resumed' : 'paused'))
    })
    return
  }
  const look = () => go(document.hidden ? 'paused' : document.hasFocus() ? 'resumed' : 'inactive')
  document.addEventListener('visibilitychange', look)
  addEventListener('focus', look)
  // `blur` is also fired when a game inside the page gets the focus. So `look()` checks whether the app itself has
  // lost the focus. It runs after the event, because `hasFocus()` is outdated until then.
  addEventListener('blur', () => setTimeout(look))
}

/** Closes the app, so that downloaded updates run at the next start. In a browser, the page is reloaded. */
export async function endApp() {
  if (!isNative) return location.reload()
  const { App } = await import('@capacitor/app')
  await App.exitApp()
}
