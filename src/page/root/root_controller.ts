/*
 * Starts the app's main page and connects its parts: the site's configuration, maintenance,
 * upgrades and the bonus centre. `onInit()` subscribes to the connection and to events before it
 * sends the first requests; `onReady()` does what can wait until later. Taps on the bottom bar go
 * through `tapTab()` to `switchTabTo()`, which changes `state.currentIndex` or opens a separate
 * page, and reports the visit.
 */
import { HomeReportEvent } from '@/api/home/home_report_event'
import { JackpotReportEvent } from '@/api/jackpot/jackpot_report_event'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { afterFirstScreen } from '@/kernel/first_screen'
import { soon } from '@/kernel/lazy_view'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { type Layer, navigator } from '@/kernel/navigator'
import { InAppNavigatorObserver } from '@/kernel/route_observer'
import { onConnections } from '@/platform/connectivity'
import { Application } from '@/session/application'
import { session } from '@/session/session'
import { LOGIN_PAGES } from '../account/session/log_in'
import { BonusCenterController } from '../bonus/bonus_center_controller'
import { Maintenance } from './maintenance'
import { RootReportEvent } from './root_report_event'
import { RootState } from './root_state'
import { RootTab } from './root_tab'
import { SiteConfiguration } from './site_configuration'
import { Upgrades } from './upgrades'
import { welcomeBack, welcomeNewPlayer } from './welcome_cards'

declare module '@/kernel/locator' {
  interface Controllers {
    RootController: RootController
  }
}

const SideDrawer = soon(() => import('@/page/drawer/side_drawer.vue'))
/** The names of the tabs in the operator's statistics. */
const TAB_NAMES = ['casino', 'bonus', 'wallect', 'jackpot', 'chat']

/** The root page with its tabs and the drawer. It exists as long as the app runs. */
export class RootController extends Controller {
  readonly state = new RootState()
  readonly bonusController = locator.put('BonusCenterController', () => new BonusCenterController())
  readonly site = this.part(new SiteConfiguration(() => this.onReady()))
  readonly maintenance = this.part(new Maintenance())
  readonly upgrades = this.part(new Upgrades())

  /**
   * Kept so that `_loggedIn()` can close the drawer.
   */
  private _drawer: Layer | undefined

  override onInit() {
    onConnections(([first]) => {
      // Read before the next line overwrites it. The event is fired only on a change from "none"
      // to a connection, not from one kind of connection to another.
      const wasAway = this.state.isNoNetwork
      this.state.isNoNetwork = first === 'none'
      if (wasAway && !this.state.isNoNetwork) EventBusUtils.fire('network')
    })
    EventBusUtils.listen({
      openDrawer: () => this._openDrawer(),
      login: () => this._loggedIn(),
      loginShowSnackbar: welcomeBack,
      registerShowSnackbar: () => welcomeNewPlayer(),
      selectHome: () => this.switchTabTo(RootTab.casino),
    })
    // Not awaited, so slow bonus badges don't delay the player and the site.
    void this.bonusController.getNewAndRedPoint()
    locator.find('UserService').initUser()
    void this.getHallPlatform()
    HomeReportEvent.lobbyInto()
  }

  override async onReady() {
    // Asked before the first screen is awaited, so that a maintenance is noticed early. The login
    // types and the version check can wait.
    void this.maintenance.announcementGetInfo()
    await afterFirstScreen()
    void this.getLoginType()
    // Nothing awaits this promise, so its failure has to be caught here.
    this.upgrades.checkAppVersion().catch(reportError)
  }

  /**
   * Reads through to the part instead of copying, so a value that is replaced there is current
   * here too.
   */
  get vipUserInfo() {
    return this.site.vipUserInfo
  }
  get loginTypes() {
    return this.site.loginTypes
  }
  getHallPlatform = () => this.site.getHallPlatform()
  getLoginType = () => this.site.getLoginType()

  /**
   * Opens a tab. `isHome` and `isJackpot` are for the statistics: the player has tapped the wallet or the jackpot on
   * the home page, not the bottom bar.
   */
  switchTabTo(tab: RootTab, { isHome = false, isJackpot = false } = {}) {
    const { casino, wallet, jackpot, chat } = RootTab
    // The wallet and the chat are pages of their own. `currentIndex` keeps the tab beneath them,
    // which is there again when they close.
    if (tab === wallet) navigator.toNamed('/wallet')
    else if (tab === chat) navigator.toNamed('/chat_page')
    else this.state.currentIndex = tab

    // Without a currency the site's configuration hasn't arrived, so a visit to the casino asks
    // for it again.
    if (tab === casino && !session.site.currency) void this.getHallPlatform()
    if (tab === wallet) HomeReportEvent.walletClick(isHome ? 'home' : 'wallet')
    if (tab === jackpot) JackpotReportEvent.jackpotInto(isJackpot ? '金刚位' : 'casion')
    // The tab is the index into `TAB_NAMES`, so the names must keep the order of `RootTab`.
    RootReportEvent.bottomBarClick(TAB_NAMES[tab]!)
  }

  /** Opens the tapped tab. If it is open already, or if it is the casino, its page also scrolls to the top. */
  tapTab(tab: RootTab) {
    // Must be read before `switchTabTo()` changes it. It is never the wallet or the chat, so a tap
    // on those always opens their page.
    const before = this.state.currentIndex
    if (tab !== before) this.switchTabTo(tab)
    if (tab === before || tab === RootTab.casino) EventBusUtils.fire('scrollTop', { index: tab })
    // Leaving the bonus tab marks the end of a visit to it; opening the wallet or the chat from
    // there counts too.
    if (before === RootTab.bonus && tab !== before) this.viewAllNewItemsTask()
  }

  viewAllNewItemsTask() {
    this.bonusController.viewAllNewItemsTask()
  }

  async toChatCustomerService() {
    const url = await Application.getChatUrl()
    navigator.to(() => import('../web/kx_web_page.vue'), { url, showAppBar: true })
  }

  private _openDrawer() {
    this._drawer = navigator.popup(SideDrawer, {}, { quiet: true, mask: 'var(--mask)' }).layer
    HomeReportEvent.sidebarClick('casino')
  }

  private _loggedIn() {
    // Takes the login pages out of the history, so that going back doesn't lead a logged-in player
    // to them.
    for (const page of LOGIN_PAGES) InAppNavigatorObserver._instance.removeRoute(page)
    // A login can happen without the drawer ever having been opened.
    this._drawer?.close()
  }
}
