import { isNative } from './native'
import { eitherView } from './web_view_either'
import { frameView } from './web_view_frame'
import { nativeView } from './web_view_native'

export type Headers = Record<string, string>

export interface WebViewOptions {
  /** The name that screen readers announce. */
  title?: string
  /** Pages can call `window[channel].postMessage(text)`. */
  channel?: string
  /**
   * A script that runs in each page before the page's own scripts, but only in Android's web views. Frames don't need
   * it: they already block full screen, the camera and the page's errors.
   */
  script?: string
  /**
   * Whether the page gets a computer's key presses only after a click on it, so that Escape still leaves it. Games get
   * them at once, because they are played with keys.
   */
  waitsForClick?: boolean
  pageStarted(address: string): void
  pageFinished(address: string): void
  /**
   * Called when the page can't load because the device is offline. On Android, also called when the server can't be
   * reached.
   */
  pageFailed?(): void
  /** Called when the site doesn't allow frames, or the page doesn't exist. Only called in browsers. */
  pageRefused?(): void
  /**
   * Called on Android when the page has failed in a frame. The caller has to load the page again, if necessary with a
   * new address. It then opens in a web view above the app.
   */
  tryAgain?(): void
  /** Called when the page leads to another address. In a frame, returning `false` keeps the page from going there. */
  mayGo?(address: string): boolean
  /**
   * Called with a message that the page has sent through the channel, and with the page's address. Frames inside the
   * page can't send any.
   */
  message?(text: unknown, from: string): void
  /** Called when the page has closed itself. */
  closed?(): void
}

export type ViewOptions = WebViewOptions & Required<Pick<WebViewOptions, 'mayGo'>>

export interface View {
  load(address: string, headers: Headers): void
  run(script: string): void
  /** Shows the page. `isFree`: no part of the app, such as a dialog, covers it now. */
  show(isFree: boolean): void
  /** Ends the page. With `isLeaving`, it may stay visible until the surrounding element is removed. */
  remove(isLeaving?: boolean): void
}

/** Removes the slash that browsers add to an address without a path. */
const withoutLastSlash = (address: string) => address.replace(/^(https?:\/\/[^/]+)\/$/, '$1')

/**
 * Shows a web page inside the app. In a browser, the page is shown in a frame. Pages from other sites can't send
 * messages to the app from there, and the app doesn't learn where their links lead. On Android, the page is shown in
 * a separate web view above the app, which can also show sites that don't allow frames.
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

  /** Loads a page now, or as soon as `attach()` is called. */
  load(address: string, headers: Headers = {}) {
    this._page = [address, headers]
    this._view?.load(address, headers)
  }

  run(script: string) {
    this._view?.run(script)
  }

  /**
   * Shows the page in an element of the document. `isFrame` is for games and other content within the app's pages. If
   * the site allows it, such content is shown in a frame on Android as well, so that menus and dialogs can be shown
   * above it. It can't write to the clipboard.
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
