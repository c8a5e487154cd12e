import { isNative } from './native'

/**
 * Acts like a press of Android's back key. Called when a web view above the app has received the key press, because
 * the app doesn't get it then.
 */
export let pressBackKey = () => {}

/**
 * Calls `pressed` for the system's back key, the browser's back button and Escape. If `pressed` returns `false`,
 * there was nothing to close, and the player leaves the app (but not with Escape).
 */
export function onBackKey(pressed: () => boolean) {
  document.addEventListener('keydown', (event) => {
    // Ignores Escape if it cancels a word that is being composed, or if something else has handled it.
    if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) return
    // Without this, some phones would treat Escape as the back key as well.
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
  // Adds a spare entry to the browser's history. Each press of the back button removes one entry, and without the
  // spare one, the player would leave the app.
  const putBack = () => history.pushState('open', '')
  putBack()
  addEventListener('popstate', () => {
    if (pressed()) return putBack()
    // If there is no earlier page in this tab, the player stays in the app: add the entry again at his next tap.
    addEventListener('pointerdown', putBack, { once: true })
    // Pages in frames have added entries, too. Skip them by going to the app's first entry.
    const [first] = navigation.entries()
    if (navigation.currentEntry === first) history.back()
    else navigation.traverseTo(first!.key)
  })
}
