import { pageOf, readAddress } from './address'
import { isTouchDevice } from './touch_device'
import type { Headers, View, ViewOptions } from './web_view'

const ALLOWED = "autoplay; encrypted-media; accelerometer; gyroscope; fullscreen 'none'"
/** All but to take the app's own place in the window, and the system's dialogs: on Android those look like the app's. */
const SANDBOX =
  'allow-scripts allow-same-origin allow-forms allow-popups allow-popups-to-escape-sandbox ' +
  'allow-pointer-lock allow-orientation-lock allow-presentation'

interface Page {
  address: string
  html: string
}

/** Pages that did not come the last time. */
const missed = new Set<string>()

const isOwn = (address: string) => readAddress(address)?.origin === location.origin

/** Fetches a page of the app's own address with headers, which a frame cannot send. Null for what is no page. */
async function fetchPage(address: string, headers: Headers, signal: AbortSignal): Promise<Page | null> {
  try {
    const answer = await fetch(address, { headers, signal })
    const isPage = answer.headers.get('Content-Type')?.includes('html')
    // The answer's own address has lost the part after the "#".
    return isPage ? { address: answer.redirected ? answer.url : address, html: await answer.text() } : null
  } catch {
    return null
  }
}

function makeFrame(title: string, standsAlone: boolean) {
  const frame = document.createElement('iframe')
  frame.title = title
  frame.allow = standsAlone ? `${ALLOWED}; clipboard-write` : ALLOWED
  // A game could put a file into the downloads that passes for the app.
  frame.setAttribute('sandbox', standsAlone ? `${SANDBOX} allow-downloads` : SANDBOX)
  frame.style.cssText = 'display: block; width: 100%; height: 100%; border: 0'
  return frame
}

/** `standsAlone`: the page may write the clipboard and the downloads, as those do that tell where to pay. */
export function frameView(place: HTMLElement, options: ViewOptions, standsAlone: boolean): View {
  const { title = '', channel, pageStarted, pageFinished, pageFailed, pageRefused, mayGo, message } = options
  const followed = new WeakSet<Document>()
  let frame = makeFrame(title, standsAlone)
  /** What shows the page: the frame, or an object inside it. */
  let holder: HTMLIFrameElement | HTMLObjectElement = frame
  let newest = new AbortController()
  let hasShown = false
  const isRemoved = () => newest.signal.aborted
  /** Else the browser's back button would first go back through the pages that were seen here. */
  const coverPages = () => history.pushState(history.state, '')

  /** Null while the frame shows a page of another address. */
  function ownPage(): Window | null {
    try {
      return holder.contentWindow?.document ? holder.contentWindow : null
    } catch {
      return null
    }
  }

  /** Lets a page talk to the app, and hears where it leads. */
  function follow(page: Window) {
    followed.add(page.document)
    if (channel) {
      const postMessage = (text: unknown) => isRemoved() || message?.(text, page.location.href)
      Object.assign(page, { [channel]: { postMessage } })
    }
    page.navigation.addEventListener('navigate', (event) => {
      const { sameDocument, url } = event.destination
      // The oldest web views do not tell of downloads.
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
    // An object hands on no right to copy.
    if (!page && standsAlone) {
      frame.src = address
      frame.onload = arrived
    } else {
      // A frame that has loaded nothing yet tells nobody where it is led, and one that is just loading never ends.
      frame.srcdoc = ' '
      frame.onload = () => setTimeout(() => signal.aborted || (page ? write(page) : embed(address)))
    }
    place.append(frame)
  }

  /** An object says when its page refuses to be framed. A frame says nothing, and shows the browser's own words. */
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
   * The browser says the same of a page that refuses to be framed and of a line that broke for a moment. Only what fails
   * again, although its server answers, refuses.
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
    // The oldest web views would look for pictures and links beside the app's own page.
    const { href } = page.location
    const base = page.document.baseURI === href ? '' : `<base href="${href}">`
    page.document.write(html.replace(/^\s*<!doctype[^>]*>|^/i, (start) => start + base))
    page.document.close()
  }

  function arrived() {
    const page = ownPage()
    if (hasShown) coverPages()
    hasShown = true
    // What the browser shows then is a page of its own.
    if (!page && !navigator.onLine) return pageFailed?.()
    // A form or a redirect can lead here, too.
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
      // On a computer the keys belong to the game, and not to the button that has opened it.
      if (isFree && !standsAlone && !isTouchDevice()) holder.contentWindow?.focus()
    },
    remove(isLeaving) {
      newest.abort()
      if (!isLeaving) frame.remove()
      coverPages()
    },
  }
}
