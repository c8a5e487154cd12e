import { isNative } from './native'
import { eitherView } from './web_view_either'
import { frameView } from './web_view_frame'
import { nativeView } from './web_view_native'

export type Headers = Record<string, string>

export interface WebViewOptions {
  /** What screen readers call it. */
  title?: string
  /** Pages can call `window[channel].postMessage(text)`. */
  channel?: string
  /** Runs in each page before its own scripts. A frame needs none: it holds errors and full screen back by itself. */
  script?: string
  pageStarted(address: string): void
  pageFinished(address: string): void
  /** There was no line; on Android also a server that is not to be had. */
  pageFailed?(): void
  /** Known in browsers only: the site lets nobody show it in a frame, or has no such page. */
  pageRefused?(): void
  /** On Android: it didn't come in a frame. Loaded once more, it opens above the app; its address may serve only once. */
  tryAgain?(): void
  /** Asked when a page leads elsewhere; false keeps the player from going there. */
  mayGo?(address: string): boolean
  /** What a page said through the channel, and where it came from: never from a frame inside the page. */
  message?(text: unknown, from: string): void
  /** The page has closed itself. */
  closed?(): void
}

export type ViewOptions = WebViewOptions & Required<Pick<WebViewOptions, 'mayGo'>>

export interface View {
  load(address: string, headers: Headers): void
  run(script: string): void
  /** Whether nothing of the app has to lie above it. */
  show(isFree: boolean): void
  /** `isLeaving`: its place leaves the document by itself, and may show the page until then. */
  remove(isLeaving?: boolean): void
}

/** Browsers end the address of a bare site with a slash. */
const withoutLastSlash = (address: string) => address.replace(/^(https?:\/\/[^/]+)\/$/, '$1')

/**
 * A page from elsewhere, shown inside the app. In a browser it is a frame, which knows the pages of the app's own
 * address only: from others come no messages, and no word of where they lead. On Android it is a web view of its own
 * above the app's, which loads pages that refuse a frame.
 */
export class WebView {
  private readonly _options: ViewOptions
  private _view: View | null = null
  private _page: [string, Headers] | null = null

  constructor(options: WebViewOptions) {
    const mayGo = (address: string) =>
      address === withoutLastSlash(this._page![0]) || (options.mayGo?.(address) ?? true)
    this._options = { ...options, mayGo: (address) => mayGo(withoutLastSlash(address)) }
  }

  /** Waits for a place in the document when there is none yet. */
  load(address: string, headers: Headers = {}) {
    this._page = [address, headers]
    this._view?.load(address, headers)
  }

  run(script: string) {
    this._view?.run(script)
  }

  /**
   * `isFrame` is for games and all else that is part of one of the app's pages: it is a frame on Android, too, if its
   * site allows that, so that menus and dialogs can lie above it, and it leaves the clipboard alone.
   */
  attach(place: HTMLElement, isFrame = false): Pick<View, 'show' | 'remove'> {
    const make = !isNative ? frameView : isFrame ? eitherView : nativeView
    const view = make(place, this._options, !isFrame)
    this._view = view
    if (this._page) view.load(...this._page)
    return {
      show: view.show,
      remove: (isLeaving) => {
        view.remove(isLeaving)
        if (this._view === view) this._view = null
      },
    }
  }
}
