import { type Login, PlatformEntity } from '@/api/account/platform_entity'
import { UserRepository } from '@/api/account/user_repository'
import { RootRepository } from '@/api/root/root_repository'
import { VipUserInfoBean } from '@/api/vip/vip_beans'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { afterFirstScreen } from '@/kernel/first_screen'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { logger, reportError } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest } from '@/kernel/requests'
import { WebSocketManager } from '@/network/web_socket_manager'
import type { HallPlatformBean } from '@/session/hall_platform_bean'
import { onPlayerReset, session, watchPlayer } from '@/session/session'
import { changeLanguage, languageRow } from '@/translation/language_table'

/** How long a toast shows, in milliseconds. */
const TOAST = 3000

/** How the site is set up, and what follows from it for its visitor. */
export class SiteConfiguration extends Controller {
  readonly repository = new RootRepository()
  /** The player's account; empty for a guest. */
  vipUserInfo = new VipUserInfoBean()
  /** The ways of logging in that the site offers. */
  loginTypes: Login[] = []

  private readonly _newestSite = latest()
  private _failureTold = 0

  /** `loadRest` loads what else was asked for in vain while the site did not answer. */
  constructor(private readonly _loadRest: () => void) {
    super()
  }

  override onInit() {
    onPlayerReset(() => (this.vipUserInfo = new VipUserInfoBean()))
    const load = () => void this.getHallPlatform()
    EventBusUtils.listen({
      login: load,
      logout: load,
      'app-onShow': () => void this._renew().catch(reportError),
    })
    if (!KxSharedPrefsUtil.getString('country_list'))
      afterFirstScreen()
        .then(() => UserRepository.getSysCountryList())
        .catch(reportError)
    this._loadCache()
  }

  /** Loads the configuration, and for a player the wallet at the same time. */
  async getHallPlatform() {
    const wasDown = this._failureTold > 0
    const site = this._newestSite(
      this.repository.getHallPlatform(session.user.id),
      (site) => (session.site = site),
    )
    // Without a line, the site alone is tried again and again.
    if (!wasDown) this._openWallet(site)
    try {
      if (!(await site)) return
      await this._applySite(session.site)
      if (wasDown) this._catchUp()
    } catch {
      this._tellFailure()
      this.after(1000, () => void this.getHallPlatform())
    }
  }

  /** The site may have moved since: its old address would go on in all that players share. */
  private async _renew() {
    const { site } = session
    const renewed = await this.repository.getHallPlatform(session.user.id)
    // Whoever has logged in meanwhile asks for his own.
    if (session.site === site) session.site = renewed
  }

  /** A phone without a connection fails every second: the toast stays then, and does not flicker. */
  private _tellFailure() {
    if (Date.now() - this._failureTold < TOAST) return
    this._failureTold = Date.now()
    KxToastWidget.showError('Hall Platform failed to obtain information, please try again later')
  }

  /** What was asked for while the site did not answer has not come either. */
  private _catchUp() {
    this._failureTold = 0
    this._openWallet()
    this._loadRest()
    EventBusUtils.fire('network')
  }

  private _openWallet(site?: Promise<unknown>, pause = 3000) {
    if (!session.isLoggedIn) return
    const isSamePlayer = watchPlayer()
    const { areaCurrency, state } = locator.find('WalletController')
    areaCurrency
      .getAreaBean(site)
      .then((account) => (this.vipUserInfo = account ?? this.vipUserInfo))
      .catch((error) => {
        reportError(error)
        // Without a currency there is no balance to show. A site that is down opens the wallet when it is back.
        this.after(pause, () => {
          if (isSamePlayer() && !this._failureTold && !state.selectedCurrency)
            this._openWallet(undefined, pause * 2)
        })
      })
  }

  private async _applySite(site: HallPlatformBean) {
    void KxSharedPrefsUtil.setString('mobileLogoUrl', site.mobileLogoUrl ?? '')
    void KxSharedPrefsUtil.setString('platformName', site.platformName ?? '')
    await this._applyLanguage(site)
    if (session.isLoggedIn) return
    void WebSocketManager.instace.sendPlatformInfo({ tid: site.tid ?? 0, channel: site.channelId ?? 0 })
    locator.find('JackpotController').reloadData({ needIdxZero: true }).catch(reportError)
  }

  /** The player's language stays when the site lists it among several; otherwise the site's own takes over. */
  private async _applyLanguage({ languageCode, languageCodes }: HallPlatformBean) {
    const offered = languageCodes?.includes(',') ? languageCodes.split(',') : []
    if (offered.includes(KxSharedPrefsUtil.getString('language') ?? '')) return
    await changeLanguage(languageRow(languageCode ?? '') ?? { code: languageCode ?? '' })
  }

  /** None when the site does not say; what is known stays. */
  async getLoginType(): Promise<PlatformEntity | null> {
    try {
      const platform = await UserRepository.loginPlatform()
      this.loginTypes = platform.login ?? []
      return platform
    } catch (error) {
      logger.logs(`getLoginType error: ${String(error)}`)
      return null
    }
  }

  private _loadCache() {
    const platform = KxSharedPrefsUtil.getJson('loginType', (json) => PlatformEntity.fromJson(json))
    if (platform) this.loginTypes = platform.login ?? []
  }
}
