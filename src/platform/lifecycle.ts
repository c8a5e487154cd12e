import { isNative } from './native'

export type PlatformState = 'resumed' | 'inactive' | 'hidden' | 'paused'

const ORDER: PlatformState[] = ['resumed', 'inactive', 'hidden', 'paused']

/** Calls `moved` for each step between the foreground and the background, in order and without leaving one out. */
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
    // On Android, the window's focus says nothing, because a web view above the app takes it as well.
    void import('@capacitor/app').then(({ App }) => {
      void App.addListener('pause', () => go('inactive'))
      void App.addListener('appStateChange', ({ isActive }) => go(isActive ? 'resumed' : 'paused'))
    })
    return
  }
  const look = () => go(document.hidden ? 'paused' : document.hasFocus() ? 'resumed' : 'inactive')
  document.addEventListener('visibilitychange', look)
  addEventListener('focus', look)
  // `blur` is also fired when a game's frame gets the focus. Only after the event does `hasFocus()` tell the
  // difference.
  addEventListener('blur', () => setTimeout(look))
}

/** Closes the app, so that downloaded updates run at the next start. In a browser, the page is reloaded. */
export async function endApp() {
  if (!isNative) return location.reload()
  const { App } = await import('@capacitor/app')
  await App.exitApp()
}
