import { type Login, PlatformEntity } from '@/api/account/platform_entity'
import { UserRepository } from '@/api/account/user_repository'
import { RootRepository } from '@/api/root/root_repository'
import type { VipUserInfoBean } from '@/api/vip/vip_beans'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { afterFirstScreen } from '@/kernel/first_screen'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { logger, reportError } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest } from '@/kernel/requests'
import { WebSocketManager } from '@/network/web_socket_manager'
import { onDeviceLocale } from '@/platform/device'
import { Application } from '@/session/application'
import type { HallPlatformBean } from '@/session/hall_platform_bean'
import { onPlayerReset, session, watchPlayer } from '@/session/session'
import { changeLanguage, isLanguageChosen, languageRow } from '@/translation/language_table'

/** How long a toast shows, in milliseconds. */
const TOAST = 3000

/** Loads the site's configuration, and applies it to the language, the wallet and the login page. */
export class SiteConfiguration extends Controller {
  readonly repository = new RootRepository()
  /** The player's account; `null` for a guest, and until it has loaded. */
  vipUserInfo: VipUserInfoBean | null = null
  /** The login methods that the operator offers. */
  loginTypes: Login[] = []

  private readonly _newestSite = latest()
  private _failureShownAt = 0

  /** `_loadRest` repeats the page's other requests that have failed while the server didn't answer. */
  constructor(private readonly _loadRest: () => void) {
    super()
  }

  override onInit() {
    onPlayerReset(() => (this.vipUserInfo = null))
    const load = () => void this.getHallPlatform()
    EventBusUtils.listen({
      login: load,
      logout: load,
      'app-onShow': () => void this._renew().catch(reportError),
    })
    onDeviceLocale(() => void this._followDevice().catch(reportError))
    if (!KxSharedPrefsUtil.getString('country_list'))
      afterFirstScreen()
        .then(() => UserRepository.getSysCountryList())
        .catch(reportError)
    this._loadCache()
  }

  /** Loads the site's configuration and, for a player, the wallet at the same time. */
  async getHallPlatform() {
    const wasDown = this._failureShownAt > 0
    const site = this._newestSite(
      this.repository.getHallPlatform(session.user.id),
      (site) => (session.site = site),
    )
    // While the server doesn't answer, only the site's configuration is retried, not the wallet.
    if (!wasDown) this._openWallet(site)
    try {
      if (!(await site)) return
      await this._applySite(session.site)
      if (wasDown) this._catchUp()
    } catch {
      this._showFailure()
      this.after(1000, () => void this.getHallPlatform())
    }
  }

  /** Reloads the configuration, because the site's address may have changed. Links that players share contain it. */
  private async _renew() {
    const { site } = session
    const renewed = await this.repository.getHallPlatform(session.user.id)
    // If a login has loaded another configuration in the meantime, that one stays.
    if (session.site === site) session.site = renewed
  }

  /** Shows an error, unless one is still visible: offline, this runs every second, and the toast would flicker. */
  private _showFailure() {
    if (Date.now() - this._failureShownAt < TOAST) return
    this._failureShownAt = Date.now()
    KxToastWidget.showError('Hall Platform failed to obtain information, please try again later')
  }

  /** Repeats the requests that have failed while the server didn't answer. */
  private _catchUp() {
    this._failureShownAt = 0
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
        // Retries, because the balance needs a currency. If the server doesn't answer, `_catchUp()` retries later.
        this.after(pause, () => {
          if (isSamePlayer() && !this._failureShownAt && !state.selectedCurrency)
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

  /** Shows the texts in the phone's new language, unless the player has chosen a language himself. */
  private async _followDevice() {
    const { language } = await Application.readDeviceLocale()
    if (session.site.languageCode && !isLanguageChosen()) await this._applyLanguage(session.site, language)
  }

  /**
   * Shows the texts in the `wanted` language if it is one of several that the site offers. Otherwise, switches to the
   * site's default language.
   */
  private async _applyLanguage(
    { languageCode, languageCodes }: HallPlatformBean,
    wanted = KxSharedPrefsUtil.getString('language') ?? '',
  ) {
    const offered = languageCodes?.includes(',') ? languageCodes.split(',') : []
    const code = offered.includes(wanted) ? wanted : (languageCode ?? '')
    if (code !== KxSharedPrefsUtil.getString('language')) await changeLanguage(languageRow(code) ?? { code })
  }

  /** Loads the login methods. If that fails, it returns `null`, and the known methods stay. */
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
