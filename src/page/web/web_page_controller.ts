import { Controller } from '@/kernel/controller'
import { logger } from '@/kernel/logger'
import type { WebView, WebViewOptions } from '@/platform/web_view'
import { session } from '@/session/session'
import { withoutQuery } from './page_address'

const LOAD_TIME = 30_000
const LATE = 'Load timed out, please retry'
const REFUSED = 'common_not_shown_here'

/** Loads a web page, and shows an error if that fails or takes too long. */
export abstract class WebPageController extends Controller {
  webController!: WebView
  isLoading = true
  isError = false
  errorText = ''
  /** The name of the page for screen readers. */
  protected title: string = session.site.platformName ?? ''
  /** Closes the page or dialog around the web page. That page or dialog must set this function. */
  closePage = () => {}

  private _stopTimer = () => {}

  /** Creates a new web view, and loads the page in it. */
  abstract onInitWebViewController(): void

  override onInit() {
    this.onInitWebViewController()
  }

  override onReturn() {
    if (this.isError && !this.isRefused) this.retry()
  }

  retry() {
    this.onInitWebViewController()
    this.isLoading = true
    this.isError = false
  }

  /** The website can't be shown inside the app. A retry would fail, too, so the player can only go back. */
  get isRefused() {
    return this.errorText === REFUSED
  }

  protected get callbacks() {
    return {
      title: this.title,
      pageStarted: (address) => this.onPageStart(address),
      pageFinished: (address) => this.onPageFinished(address),
      pageFailed: () => this._fail(LATE),
      pageRefused: () => this._fail(REFUSED),
      tryAgain: () => this.retry(),
      closed: () => this.closePage(),
    } satisfies WebViewOptions
  }

  onPageStart(address: string) {
    logger.logs(`onPageStart: ${withoutQuery(address)}`)
    this.isLoading = true
    this.isError = false
    this.errorText = ''
    this._stopTimer()
    this._stopTimer = this.after(LOAD_TIME, () => this._fail(LATE))
  }

  private _fail(text: string) {
    this._stopTimer()
    this.isLoading = false
    this.isError = true
    this.errorText = text
  }

  onPageFinished(address: string) {
    logger.logs(`onPageFinished: ${withoutQuery(address)}`)
    this.isLoading = false
    this._stopTimer()
  }
}
