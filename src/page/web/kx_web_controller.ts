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

/** Any page from elsewhere. One that leads back to the operator's site, as payments do at their end, closes. */
export class KxWebController extends WebPageController {
  constructor(
    readonly url: string,
    readonly fitWidth = false,
    title?: string,
    /** For an address that serves once: gets another one, which is shown in a new page. */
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
