import { isNative } from './native'

/** On Android: for what lies above the app and gets the key in its place. */
export let pressBackKey = () => {}

/**
 * Calls `pressed` for the system's back key, the browser's back button and Escape. When it answers false there was
 * nothing to close, and the app is left; not by Escape.
 */
export function onBackKey(pressed: () => boolean) {
  document.addEventListener('keydown', (event) => {
    // The first press belongs to a word that is being composed, or to whatever else has taken it.
    if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) return
    // Some phones take one that nobody wants for the back key.
    event.preventDefault()
    if (!event.repeat) pressed()
  })
  if (isNative) {
    void import('@capacitor/app').then(({ App }) => {
      pressBackKey = () => {
        if (!pressed()) void App.minimizeApp()
      }
      return App.addListener('backButton', pressBackKey)
    })
    return
  }
  // One spare entry in the browser's history is spent by each press, and put back.
  const putBack = () => history.pushState('open', '')
  putBack()
  addEventListener('popstate', () => {
    if (pressed()) return putBack()
    // A tab that began with the app has nothing before it, and the player goes on.
    addEventListener('pointerdown', putBack, { once: true })
    // Pages seen in frames have left entries that lead nowhere.
    const [first] = navigation.entries()
    if (navigation.currentEntry === first) history.back()
    else navigation.traverseTo(first!.key)
  })
}
