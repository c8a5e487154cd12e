import { Controller } from '@/kernel/controller'
import { logger } from '@/kernel/logger'
import type { WebView, WebViewOptions } from '@/platform/web_view'
import { withoutQuery } from './page_address'

const LOAD_TIME = 30_000

/** A page from elsewhere is loading, shows, or took too long. */
export abstract class WebPageController extends Controller {
  webController!: WebView
  isLoading = true
  isError = false
  errorText = ''
  /** Set by the page or dialog that shows it. */
  closePage = () => {}

  private _stopTimer = () => {}

  /** Begins a new load in a new web view. */
  abstract onInitWebViewController(): void

  override onInit() {
    this.onInitWebViewController()
  }

  retry() {
    this.onInitWebViewController()
    this.isLoading = true
    this.isError = false
  }

  protected get callbacks() {
    return {
      pageStarted: (address) => this.onPageStart(address),
      pageFinished: (address) => this.onPageFinished(address),
      pageFailed: () => this._fail(),
      closed: () => this.closePage(),
    } satisfies WebViewOptions
  }

  onPageStart(address: string) {
    logger.logs(`onPageStart: ${withoutQuery(address)}`)
    this.isLoading = true
    this.isError = false
    this.errorText = ''
    this._stopTimer()
    this._stopTimer = this.after(LOAD_TIME, () => this._fail())
  }

  private _fail() {
    this._stopTimer()
    this.isLoading = false
    this.isError = true
    this.errorText = 'Load timed out, please retry'
  }

  onPageFinished(address: string) {
    logger.logs(`onPageFinished: ${withoutQuery(address)}`)
    this.isLoading = false
    this._stopTimer()
  }
}
