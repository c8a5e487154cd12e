import { markRaw } from 'vue'
import { WebView } from '@/platform/web_view'
import { session } from '@/session/session'
import { guardScript } from './guard_script'
import { pageAddress } from './page_address'
import { WebPageController } from './web_page_controller'

declare module '@/kernel/locator' {
  interface Controllers {
    KxWebController: KxWebController
  }
}

/** Shows a page of another website. Closes when that page opens the operator's website, as payment pages do. */
export class KxWebController extends WebPageController {
  constructor(
    readonly url: string,
    readonly fitWidth = false,
    title?: string,
    /** For a `url` that works only once: called for a retry. Must request a new address, and open it in a new view. */
    private readonly _renew?: () => void,
  ) {
    super()
    this.title = title || this.title
  }

  override retry() {
    if (this._renew) this._renew()
    else super.retry()
  }

  override onInitWebViewController() {
    this.webController = markRaw(
      new WebView({
        ...this.callbacks,
        script: guardScript(this.fitWidth),
        // `fitWidth` is set for sites with sports bets, not for games.
        waitsForClick: this.fitWidth,
        mayGo: (address) => {
          const isSite = address === session.site.showDomain
          if (isSite) this.closePage()
          return !isSite
        },
      }),
    )
    this.webController.load(pageAddress(this.url))
  }
}
