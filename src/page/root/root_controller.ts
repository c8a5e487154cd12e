import { type Login, PlatformEntity } from '@/api/account/platform_entity'
import { UserRepository } from '@/api/account/user_repository'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { JackpotReportEvent } from '@/api/jackpot/jackpot_report_event'
import {
  AnnouncementBean,
  AnnouncementRepository,
  AnnouncementStatus,
} from '@/api/root/announcement_repository'
import { RootRepository } from '@/api/root/root_repository'
import { AppVersionRepository } from '@/api/update/app_version_repository'
import { VipUserInfoBean } from '@/api/vip/vip_beans'
import { VipRepository } from '@/api/vip/vip_repository'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { readJson } from '@/kernel/json'
import { locator } from '@/kernel/locator'
import { logger, reportError } from '@/kernel/logger'
import { type Layer, navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest } from '@/kernel/requests'
import { InAppNavigatorObserver } from '@/kernel/route_observer'
import { WebSocketManager } from '@/network/web_socket_manager'
import { AppVersionUpgrade } from '@/page/update/app_version_upgrade'
import { onConnections } from '@/platform/connectivity'
import { Application, AppLifecycleEvent } from '@/session/application'
import type { HallPlatformBean } from '@/session/hall_platform_bean'
import { onPlayerReset, session } from '@/session/session'
import { changeLanguage, languageRow } from '@/translation/language_table'
import { trNamed } from '@/translation/message'
import { BonusCenterController } from '../bonus/bonus_center_controller'
import { announcementStatusAt } from './announcement_status'
import { RootReportEvent } from './root_report_event'
import { RootState } from './root_state'
import { welcomeBack, welcomeNewPlayer } from './welcome_cards'

declare module '@/kernel/locator' {
  interface Controllers {
    RootController: RootController
  }
}

const LOGIN_PAGES = ['/register', '/login', '/tri_part_register_page']
/** As the server counts them. */
const TAB_NAMES = ['casino', 'bonus', 'wallect', 'jackpot', 'chat']
const NO_TIME_LEFT = '00:00:00'
const MINUTE = 60
const BETWEEN_VERSION_CHECKS = 10 * MINUTE
/** How long a toast shows, in milliseconds. */
const TOAST = 3000

/** The root page's tabs, the site's configuration and its maintenance, for the whole run. */
export class RootController extends Controller {
  readonly repository = new RootRepository()
  readonly state = new RootState()
  readonly bonusController = locator.put('BonusCenterController', () => new BonusCenterController())
  /** The player's account; empty for a guest. */
  vipUserInfo = new VipUserInfoBean()
  /** The ways of logging in that the site offers. */
  loginTypes: Login[] = []

  announcementBean = new AnnouncementBean()
  announcementStatus = AnnouncementStatus.none
  announcementCountdown = NO_TIME_LEFT

  /** In seconds. */
  lastVersionCheckTime = 0

  private readonly _newestSite = latest()
  private readonly _newestAnnouncement = latest()
  private _siteFailureTold = 0
  private _announcementLastNoticeTime = 0
  private _announcementLastLoadTime = 0
  private _stopAnnouncementTimer = () => {}
  private _drawer: Layer | undefined

  get hallPlatformBean() {
    return session.site
  }

  override onInit() {
    this.own(onPlayerReset(() => (this.vipUserInfo = new VipUserInfoBean())))
    this.own(onConnections(([first]) => (this.state.isNoNetwork = first === 'none')))
    this.own(
      EventBusUtils.getInstance().on(AppLifecycleEvent, ({ state }) => {
        const due = this.lastVersionCheckTime < this.getTimestampInSeconds() - BETWEEN_VERSION_CHECKS
        if (state === 'resumed' && due) this.checkAppVersion().catch(reportError)
      }),
    )
    this.own(
      EventBusUtils.listen({
        'app-onResume': () => void this.announcementGetInfo(),
        openDrawer: () => this._openDrawer(),
        login: () => this._loggedIn(),
        logout: () => void this.getHallPlatform(),
        loginShowSnackbar: welcomeBack,
        registerShowSnackbar: welcomeNewPlayer,
        selectHome: () => this.switchTabTo(0),
      }),
    )
    void this.bonusController.getNewAndRedPoint()
    locator.find('UserService').initUser()
    if (!KxSharedPrefsUtil.getString('country_list')) UserRepository.getSysCountryList().catch(reportError)
    HomeReportEvent.lobbyInto()
    this._loadCache()
  }

  override onReady() {
    void this.getLoginType()
    void this.announcementGetInfo()
    this.checkAppVersion().catch(reportError)
  }

  /** Offers a newer package when there is one. */
  async checkAppVersion() {
    this.lastVersionCheckTime = this.getTimestampInSeconds()
    const record = await AppVersionRepository.getUpdateAppVersionBean()
    if (record?.status !== 1) return
    const version = await Application.getAppVersion()
    if (!AppVersionRepository.checkIfNeedUpdate(record.version ?? '', version)) return
    if (await record.checkHasDownload()) record.downloadStatus = 'completed'
    this.after(500, () => AppVersionUpgrade.show(record).catch(reportError))
  }

  // The site's configuration

  async getHallPlatform() {
    try {
      const site = this.repository.getHallPlatform(session.user.id)
      if (!(await this._newestSite(site, (site) => (session.site = site)))) return
      await this._applySite(session.site)
      if (this._siteFailureTold) this._catchUp()
    } catch {
      this._tellSiteFailure()
      this.after(1000, () => void this.getHallPlatform())
    }
  }

  /** A phone without a connection fails every second: the toast stays then, and does not flicker. */
  private _tellSiteFailure() {
    if (Date.now() - this._siteFailureTold < TOAST) return
    this._siteFailureTold = Date.now()
    KxToastWidget.showError('Hall Platform failed to obtain information, please try again later')
  }

  /** What was asked for while the site did not answer has not come either. */
  private _catchUp() {
    this._siteFailureTold = 0
    this.onReady()
    EventBusUtils.fire('network')
  }

  private async _applySite(site: HallPlatformBean) {
    void KxSharedPrefsUtil.setString('mobileLogoUrl', site.mobileLogoUrl ?? '')
    void KxSharedPrefsUtil.setString('platformName', site.platformName ?? '')
    await this._applyLanguage(site)
    if (session.isLoggedIn) return void this.getAreaBean().catch(reportError)
    void WebSocketManager.instace.sendPlatformInfo({ tid: site.tid ?? 0, channel: site.channelId ?? 0 })
    locator.find('JackpotController').reloadData({ needIdxZero: true }).catch(reportError)
  }

  /** The player's language stays when the site lists it among several; otherwise the site's own takes over. */
  private async _applyLanguage({ languageCode, languageCodes }: HallPlatformBean) {
    const offered = languageCodes?.includes(',') ? languageCodes.split(',') : []
    if (offered.includes(KxSharedPrefsUtil.getString('language') ?? '')) return
    await changeLanguage(languageRow(languageCode ?? '') ?? { code: languageCode ?? '' })
  }

  /** Opens the wallet in the currency that the player has used last, else in that of the player's area. */
  async getAreaBean() {
    const { token } = session.user
    const wallet = locator.find('WalletController')
    const refresh = wallet.doClickWalletRefresh().catch(reportError)
    const info = await VipRepository.fetchUserInfo()
    await refresh
    if (session.user.token !== token) return
    this.vipUserInfo = info

    const { state } = wallet
    const { areaCurrency } = info
    const area = (areaCurrency && state.walletOf(areaCurrency) ? areaCurrency : session.site.currency) ?? ''
    void KxSharedPrefsUtil.setString('areaCurrency', area)
    // Whatever the player has chosen since then stays.
    if (state.selectedCurrency) return
    const lastUsed = KxSharedPrefsUtil.getString('Currency')
    const lastType = KxSharedPrefsUtil.getInt('CurrencyType') ?? 0
    state.selectedCurrency = lastUsed || area
    const type = (lastUsed && lastType) || state.walletOf(state.selectedCurrency)?.type
    if (type) state.selectedCurrencyType = type
    if (lastUsed) return
    void KxSharedPrefsUtil.setString('Currency', area)
    void KxSharedPrefsUtil.setInt('CurrencyType', lastType)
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
    try {
      const json = KxSharedPrefsUtil.getString('loginType')
      if (json) this.loginTypes = PlatformEntity.fromJson(readJson(json)).login ?? []
    } catch {
      // An older version may have stored it otherwise; the fresh one is on its way.
    }
  }

  private _loggedIn() {
    for (const page of LOGIN_PAGES) InAppNavigatorObserver._instance.removeRoute(page)
    this._drawer?.close()
    void this.getHallPlatform()
  }

  // Tabs and drawer

  /** `isHome` and `isJackpot` tell that the home page's wallet or jackpot was tapped, not the bottom bar. */
  switchTabTo(index: number, { isHome = false, isJackpot = false } = {}) {
    if (index === 2) navigator.toNamed('/wallet')
    else if (index === 4) navigator.toNamed('/chat_page')
    else this.state.currentIndex = index

    if (index === 0 && !session.site.currency) void this.getHallPlatform()
    if (index === 2) HomeReportEvent.walletClick(isHome ? 'home' : 'wallet')
    if (index === 3) JackpotReportEvent.jackpotInto(isJackpot ? '金刚位' : 'casion')
    RootReportEvent.bottomBarClick(TAB_NAMES[index] ?? 'casino')
  }

  /** A tap on the selected tab, and any on the casino, leads back to the top of its page. */
  tapTab(index: number) {
    const before = this.state.currentIndex
    if (index !== before) this.switchTabTo(index)
    if (index === before || index === 0) EventBusUtils.fire('scrollTop', { index })
    if (before === 1 && index !== 1) this.viewAllNewItemsTask()
  }

  viewAllNewItemsTask() {
    this.bonusController.viewAllNewItemsTask()
  }

  async toChatCustomerService() {
    const url = await Application.getChatUrl()
    navigator.to(() => import('../web/kx_web_page.vue'), { url, showAppBar: true })
  }

  private _openDrawer() {
    this._drawer = navigator.popup(
      () => import('@/page/drawer/side_drawer.vue'),
      {},
      { quiet: true, mask: 'var(--mask)' },
    ).layer
    HomeReportEvent.sidebarClick('casino')
  }

  // Maintenance

  async announcementGetInfo() {
    const request = AnnouncementRepository.announcementGetInfo(session.user.id)
    await this._newestAnnouncement(request, (announcement) => {
      this.announcementBean = announcement ?? new AnnouncementBean()
      if (announcement) return this.startAnnouncementTimer()
      this.announcementStatus = AnnouncementStatus.none
      this.announcementCountdown = NO_TIME_LEFT
      this._announcementLastNoticeTime = this._announcementLastLoadTime = 0
      this._stopAnnouncementTimer()
    })
  }

  getTimestampInSeconds = () => Math.floor(Date.now() / 1000)

  /** Ticks at the turn of each second, so that the countdown skips none. */
  startAnnouncementTimer() {
    this._stopAnnouncementTimer()
    this._stopAnnouncementTimer = this.after(1000 - (Date.now() % 1000), () => {
      this.startAnnouncementTimer()
      this._followAnnouncement(this.getTimestampInSeconds())
    })
  }

  private _followAnnouncement(now: number) {
    const status = announcementStatusAt(now, this.announcementBean)
    const { started, noticed, ended } = AnnouncementStatus
    // The cover lies in the root page: nothing may hide it when the maintenance begins.
    if (status === started && this.announcementStatus !== started) navigator.backUntil('/root')
    this.announcementStatus = status
    this.announcementCountdown =
      status === started ? this.announcementBean.formatCountdownString(now) : NO_TIME_LEFT

    if (status === noticed) this._noticeMaintenance(now)
    else if (status !== started) this._stopAnnouncementTimer()
    if (status === ended) this.after(1000, () => void this.announcementGetInfo())
    if (this._announcementLastLoadTime < now - MINUTE) {
      this._announcementLastLoadTime = now
      void this.announcementGetInfo()
    }
  }

  /** Says once a minute how soon the maintenance begins. */
  private _noticeMaintenance(now: number) {
    if (this._announcementLastNoticeTime >= now - MINUTE) return
    this._announcementLastNoticeTime = now
    if (!Application.isAppInForeground()) return
    const minutes = Math.floor(((this.announcementBean.beginTime ?? 0) - now) / MINUTE) + 1
    KxShowSnackbar.showSnackbarMoreText(
      'announcement_notice_title',
      trNamed('announcement_notice_message', {
        platform: session.site.platformName ?? '',
        minutes: Math.max(1, minutes),
      }),
    )
  }
}
