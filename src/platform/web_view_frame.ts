import { pageOf, readAddress } from './address'
import { isTouchDevice } from './touch_device'
import type { Headers, View, ViewOptions } from './web_view'

const ALLOWED = "autoplay; encrypted-media; accelerometer; gyroscope; fullscreen 'none'"
/**
 * What all pages in frames may do. They can't navigate the app's own window, or open `alert()`s, which look like the
 * app's on Android.
 */
const SANDBOX =
  'allow-scripts allow-same-origin allow-forms allow-popups allow-popups-to-escape-sandbox ' +
  'allow-pointer-lock allow-orientation-lock allow-presentation'

interface Page {
  address: string
  html: string
}

/** The addresses of pages whose most recent loading has failed. */
const missed = new Set<string>()

const isOwn = (address: string) => readAddress(address)?.origin === location.origin

/**
 * Loads a page of the app's own server with `fetch()`, because a frame can't send headers. Returns `null` if the
 * response isn't an HTML page.
 */
async function fetchPage(address: string, headers: Headers, signal: AbortSignal): Promise<Page | null> {
  try {
    const answer = await fetch(address, { headers, signal })
    const isPage = answer.headers.get('Content-Type')?.includes('html')
    // `answer.url` lacks the part after the "#", so it is only used after a redirect.
    return isPage ? { address: answer.redirected ? answer.url : address, html: await answer.text() } : null
  } catch {
    return null
  }
}

function makeFrame(title: string, standsAlone: boolean) {
  const frame = document.createElement('iframe')
  frame.title = title
  frame.allow = standsAlone ? `${ALLOWED}; clipboard-write` : ALLOWED
  // Games may not start downloads: the file could pretend to be an update of the app.
  frame.setAttribute('sandbox', standsAlone ? `${SANDBOX} allow-downloads` : SANDBOX)
  frame.style.cssText = 'display: block; width: 100%; height: 100%; border: 0'
  return frame
}

/**
 * Shows a page in a frame. `standsAlone`: the page may write to the clipboard and start downloads, as payment pages
 * do.
 */
export function frameView(place: HTMLElement, options: ViewOptions, standsAlone: boolean): View {
  const { title = '', channel, pageStarted, pageFinished, pageFailed, pageRefused, mayGo, message } = options
  const followed = new WeakSet<Document>()
  let frame = makeFrame(title, standsAlone)
  /** The element that shows the page: the frame, or an `<object>` inside it. */
  let holder: HTMLIFrameElement | HTMLObjectElement = frame
  let newest = new AbortController()
  let hasShown = false
  const isRemoved = () => newest.signal.aborted
  /**
   * Adds a history entry. Otherwise the browser's back button would first go back through the pages in this frame.
   */
  const coverPages = () => history.pushState(history.state, '')

  /** The window of the shown page; `null` if the page is from another site, which the app can't access. */
  function ownPage(): Window | null {
    try {
      return holder.contentWindow?.document ? holder.contentWindow : null
    } catch {
      return null
    }
  }

  /** Lets a page send messages to the app, and checks the addresses that it leads to. */
  function follow(page: Window) {
    followed.add(page.document)
    if (channel) {
      const postMessage = (text: unknown) => isRemoved() || message?.(text, page.location.href)
      Object.assign(page, { [channel]: { postMessage } })
    }
    page.navigation.addEventListener('navigate', (event) => {
      const { sameDocument, url } = event.destination
      // `downloadRequest` is set if a link starts a download. In the oldest web views, it is always missing.
      if (isRemoved() || sameDocument || event.downloadRequest != null || !/^https?:/.test(url)) return
      if (!mayGo(url)) return event.preventDefault()
      if (event.formData || !isOwn(url)) return pageStarted(url)
      event.preventDefault()
      void load(url)
    })
  }

  async function load(address: string, headers: Headers = {}) {
    newest.abort()
    const { signal } = (newest = new AbortController())
    pageStarted(address)
    const page = isOwn(address) ? await fetchPage(address, headers, signal) : null
    if (signal.aborted || (page && page.address !== address && !mayGo(page.address))) return
    frame.remove()
    holder = frame = makeFrame(title, standsAlone)
    hasShown = false
    // A page inside an `<object>` couldn't write to the clipboard, so the frame loads it directly.
    if (!page && standsAlone) {
      frame.src = address
      frame.onload = arrived
    } else {
      // Load an empty page first, because the initial page of a frame reports no navigation. Go on only after its
      // `load` event has ended, or the frame would never finish loading.
      frame.srcdoc = ' '
      frame.onload = () => setTimeout(() => signal.aborted || (page ? write(page) : embed(address)))
    }
    place.append(frame)
  }

  /**
   * Shows a page of another site in an `<object>`, which reports an error if the site doesn't allow frames. A frame
   * would only show the browser's error page.
   */
  function embed(address: string) {
    const { document } = frame.contentWindow!
    const object = document.createElement('object')
    document.body.style.margin = '0'
    object.style.cssText = 'display: block; width: 100vw; height: 100vh'
    object.type = 'text/html'
    object.data = address
    frame.onload = null
    object.onload = () => {
      missed.delete(pageOf(address))
      arrived()
    }
    object.onerror = () => void fail(pageOf(address))
    holder = object
    document.body.append(object)
  }

  /**
   * The browser reports the same error if a site doesn't allow frames and if the connection was briefly lost. So a
   * page counts as refused only if it fails a second time although its server responds.
   */
  async function fail(page: string) {
    const { signal } = newest
    const isRefused =
      missed.has(page) && !!(await fetch(page, { method: 'HEAD', mode: 'no-cors' }).catch(() => null))
    missed.add(page)
    if (!signal.aborted) (isRefused ? pageRefused : pageFailed)?.()
  }

  function write({ address, html }: Page) {
    const page = frame.contentWindow!
    page.document.open()
    page.history.replaceState(null, '', address)
    follow(page)
    frame.onload = arrived
    // In the oldest web views, the page's relative addresses would be resolved against the app's address. A `<base>`
    // prevents that.
    const { href } = page.location
    const base = page.document.baseURI === href ? '' : `<base href="${href}">`
    page.document.write(html.replace(/^\s*<!doctype[^>]*>|^/i, (start) => start + base))
    page.document.close()
  }

  function arrived() {
    const page = ownPage()
    if (hasShown) coverPages()
    hasShown = true
    // If the device is offline, the frame shows the browser's own error page, which the app can't access.
    if (!page && !navigator.onLine) return pageFailed?.()
    // A form or a redirect has led here, so this page hasn't been checked yet.
    if (page && !followed.has(page.document)) {
      if (!mayGo(page.location.href)) return frame.remove()
      follow(page)
    }
    pageFinished(page?.location.href ?? '')
  }

  return {
    load: (address, headers) => void load(address, headers),
    run(script) {
      const page = ownPage()
      if (!page) return
      const element = page.document.createElement('script')
      element.text = script
      page.document.head.append(element)
    },
    show(isFree) {
      // On a computer, key presses have to reach the game, not the button that has opened it.
      if (isFree && !standsAlone && !options.waitsForClick && !isTouchDevice()) holder.contentWindow?.focus()
    },
    remove(isLeaving) {
      newest.abort()
      if (!isLeaving) frame.remove()
      coverPages()
    },
  }
}
