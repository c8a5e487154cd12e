import type { PluginListenerHandle } from '@capacitor/core'
import { pressBackKey } from './back_key'
import type { Headers, View, ViewOptions } from './web_view'

/** An event that the app's own native code adds to the plugin. */
interface BackKey {
  addListener(event: 'backKey', heard: (view: { id: string }) => void): Promise<PluginListenerHandle>
}

/** Shows a page in a separate web view above the app, at the position of `place`. */
export function nativeView(place: HTMLElement, options: ViewOptions): View {
  const { channel, script = '', pageStarted, pageFinished, pageFailed, mayGo, message, closed } = options
  const browser = import('@capgo/capacitor-inappbrowser')
  /** Proves that a message comes from the page itself, because frames inside the page don't know this secret. */
  const secret = crypto.randomUUID()
  const postMessage = `(text) => mobileApp.postMessage({ detail: { secret: '${secret}', text } })`
  const atStart = `if (window === top) { ${channel ? `window.${channel} = { postMessage: ${postMessage} };` : ''} ${script} }`

  /** The id of the current web view. Each load opens a new one, because headers can only be set when it opens. */
  let id = ''
  let address = ''
  let loads = 0
  let isFree = false

  const close = async (old: string) => {
    if (old) await (await browser).InAppBrowser.close({ id: old })
  }

  async function load(asked: string, headers: Headers) {
    const load = ++loads
    void close(id)
    id = ''
    address = asked
    pageStarted(asked)
    const { InAppBrowser, InvisibilityMode, ToolBarType } = await browser
    const opened = await InAppBrowser.openWebView({
      url: asked,
      headers,
      toolbarType: ToolBarType.BLANK,
      enabledSafeTopMargin: false,
      preventDeeplink: true,
      openBlankTargetInWebView: true,
      hidden: true,
      invisibilityMode: InvisibilityMode.FAKE_VISIBLE,
      preShowScript: atStart,
      preShowScriptInjectionTime: 'documentStart',
      isPresentAfterPageLoad: true,
      ...spot(),
    })
    if (load !== loads) return close(opened.id)
    id = opened.id
    await arrange()
  }

  function spot() {
    const { x, y, width, height } = place.getBoundingClientRect()
    return { x: Math.round(x), y: Math.round(y), width: Math.round(width), height: Math.round(height) }
  }

  async function arrange() {
    const { InAppBrowser } = await browser
    if (!id) return
    if (!isFree) return InAppBrowser.hide({ id })
    await InAppBrowser.updateDimensions({ id, ...spot() })
    await InAppBrowser.show({ id })
  }
  const resizes = new ResizeObserver(() => void arrange())
  resizes.observe(place)

  const listeners = browser.then(({ InAppBrowser }) => [
    InAppBrowser.addListener('browserPageLoadStart', (page) => {
      if (page.id === id) pageStarted(address)
    }),
    InAppBrowser.addListener('browserPageLoaded', (page) => {
      if (page.id === id) pageFinished(address)
    }),
    InAppBrowser.addListener('pageLoadError', (page) => {
      if (page.id !== id) return
      // Android's error page would show the address, which may contain a login.
      void close(id)
      id = ''
      pageFailed?.()
    }),
    InAppBrowser.addListener('urlChangeEvent', ({ id: from, url }) => {
      if (from !== id) return
      address = url
      mayGo(url)
    }),
    InAppBrowser.addListener('messageFromWebview', ({ id: from, detail }) => {
      if (from === id && detail?.secret === secret) message?.(detail.text, address)
    }),
    (InAppBrowser as unknown as BackKey).addListener('backKey', (view) => {
      if (view.id === id) pressBackKey()
    }),
    InAppBrowser.addListener('closeEvent', ({ id: from }) => {
      if (from !== id) return
      id = ''
      closed?.()
    }),
  ])

  return {
    load: (asked, headers) => void load(asked, headers),
    async run(code) {
      const { InAppBrowser } = await browser
      if (id) await InAppBrowser.executeScript({ id, code })
    },
    show(now) {
      isFree = now
      void arrange()
    },
    remove() {
      loads++
      void close(id)
      id = ''
      resizes.disconnect()
      void listeners.then((all) => all.forEach(async (listener) => (await listener).remove()))
    },
  }
}
