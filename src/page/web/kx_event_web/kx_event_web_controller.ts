/*
 * Runs the web view of an event page and links it to the app's events. An address is loaded at the
 * start, after `setUpDate` and after each login, and `loadRequest` decides each time whether the
 * token goes along. Messages from the page open app pages or the share sheet. A share is complete
 * only after two steps: the sheet reports that it opened another app, and the player then comes
 * back from the background.
 */
import { markRaw } from 'vue'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { logger } from '@/kernel/logger'
import { type Layer, navigator } from '@/kernel/navigator'
import { jackpotShareTap } from '@/page/chat/share/chat_bottom_share'
import { type Headers, WebView } from '@/platform/web_view'
import { session } from '@/session/session'
import { isOnSite, pageAddress, withoutValues } from '../page_address'
import { WebPageController } from '../web_page_controller'

declare module '@/kernel/locator' {
  interface Controllers {
    KxEventWebController: KxEventWebController
  }
}

/**
 * Text that isn't JSON, and the JSON value null, become an empty object, so the caller can
 * destructure the result without a check. Other values such as 5 or [] pass through, but lack the
 * expected fields.
 */
function readMessage(text: unknown): Record<string, unknown> {
  try {
    return (JSON.parse(text as string) as Record<string, unknown> | null) ?? {}
  } catch {
    return {}
  }
}

/** Shows an event page of the operator's website, which gets the player's token and can send messages to the app. */
export class KxEventWebController extends WebPageController {
  /**
   * Decides what follows a share: `shareCallback` runs and the page stays open, or the page
   * closes.
   */
  readonly isGameJackpotActivity: boolean
  /** The player has opened another app to share with. `isInactive`: this app is in the background. */
  isShared = false
  isInactive = false
  shareCallback: (() => void) | null = null
  private _sheet: Layer | null = null

  constructor(
    public url: string,
    public shareUrl: string,
    { isGameJackpotActivity = false } = {},
  ) {
    super()
    this.isGameJackpotActivity = isGameJackpotActivity
  }

  override onInit() {
    super.onInit()
    // Registered here and not in `onInitWebViewController`, which runs again on each retry and
    // would add the handlers once more. The web view already exists at this point, as the handlers
    // need it.
    EventBusUtils.listen({
      login: () => this._onLogin(),
      'app-onInactive': () => (this.isInactive = true),
      'app-onResume': () => this._onResume(),
    })
  }

  override onInitWebViewController() {
    this.webController = markRaw(
      new WebView({
        ...this.callbacks,
        channel: 'FlutterChannel',
        // The page may have led to another website in the same view, so the sender's address is
        // checked for each message.
        message: (text, from) => {
          if (isOnSite(from)) this.onJsEventReceived(text)
        },
      }),
    )
    this.loadRequest()
  }

  /** Shows another web page. `shareCallback` runs once the player has shared something from that page. */
  setUpDate(url: string, shareUrl: string, shareCallback: () => void) {
    this.url = url
    this.shareUrl = shareUrl
    this.shareCallback = shareCallback
    // Reuses the existing web view, so `onInit` must have run before.
    this.loadRequest()
  }

  loadRequest() {
    const address = pageAddress(this.url)
    const { tid, languageCode } = session.site
    const headers: Headers = { Sourcetype: 'Android' }
    // Checks the completed address, not `this.url`: without its scheme, "kelvo.test/a" can't be
    // parsed and would not count as the operator's website.
    if (session.isLoggedIn && isOnSite(address)) headers.Token = session.user.token
    // A `tid` of 0 is sent, too; only null leaves it out. The language is sent only together with
    // a `tid`.
    if (tid !== null) headers.Tid = String(tid)
    if (tid !== null && languageCode) headers.Language = languageCode
    this.webController.load(address, headers)
  }

  onJsEventReceived(text: unknown) {
    const { event, type, poster } = readMessage(text)
    logger.logs(`FlutterChannel: ${String(event)}`)
    if (event === 'close') this.closePage()
    else if (event === 'login') navigator.toNamed('/login')
    else if (event === 'claim' && typeof type === 'string')
      navigator.toNamed('/jack_share', { initialTabIndex: type === 'invited' ? 1 : 0 })
    else if (event === 'share' && (typeof poster === 'string' || poster === null))
      this._sheet = jackpotShareTap(this.shareUrl, (isOpen) => this._onShare(isOpen), poster)
  }

  private _onShare(isOpen: boolean) {
    this.isShared = isOpen
    if (isOpen) return
    this.isInactive = false
    KxToastWidget.showError('Share cancel')
  }

  /** Called when the player returns to the app. If he has opened another app to share with, tells the web page. */
  private _onResume() {
    if (!this.isShared || !this.isInactive) return
    // Both flags are cleared before anything else runs, so one share is reported once, however
    // often the player returns.
    this.isShared = this.isInactive = false
    this._sheet?.close()
    this.sendResponseToH5()
    // `shareCallback` is null until `setUpDate` has been called; until then, a game's page closes
    // like the others.
    if (this.isGameJackpotActivity && this.shareCallback) this.shareCallback()
    else this.closePage()
  }

  sendResponseToH5() {
    this.webController.run("window.receiveDataFromFlutter('share');")
  }

  /**
   * Replaces an earlier token in the address: "/jackpot?a=1&token=old" becomes
   * "/jackpot?a=1&token=new". Without a query, the result is "/jackpot?&token=new", because
   * `withoutValues` always writes the question mark. A page of another website is just loaded
   * again.
   */
  private _onLogin() {
    if (isOnSite(pageAddress(this.url)))
      this.url = `${withoutValues(this.url, ['token'])}&token=${session.user.token}`
    this.loadRequest()
  }
}
