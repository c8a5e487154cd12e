import { type HomePopupBean, HomePopupSpecificInfo } from '@/api/home/home_popup_bean'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { HomeRepository } from '@/api/home/home_repository'
import { AnnouncementStatus } from '@/api/root/announcement_repository'
import type { TurntableInfo } from '@/api/turntable/turntable_info'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { overlays } from '@/kernel/overlays'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { currentReward } from '@/page/wallet/first_deposit/reward_config'
import { onPlayerReset, session } from '@/session/session'
import { PopupAdScheme } from '../popup_ad_scheme'
import { endForToday, isOverForToday } from './not_today'
import { inShowingOrder, isAd, kindOf, views } from './popup_kinds'

/** How the player has closed an ad or an offer. */
export interface PopupClosed {
  tapped?: HomePopupBean
  notToday?: boolean
}

const ADS = 3
const ADS_ARE_OVER = 'HomePopupFaceClosDate'
const offerIsOver = () => `HomePopupFirstDepositClosDate${session.user.id}`

/** Whether the first-deposit bonus is still available: the player may have used it since the pop-ups were loaded. */
async function isStillOffered() {
  if (!session.isLoggedIn) return true
  const wallet = locator.find('WalletController')
  try {
    await wallet.getPlayerFirstChargeTask()
  } catch {
    return true
  }
  const { config } = currentReward(wallet.firstDeposit.state.firstDepositTask) ?? {}
  return config?.status === 1
}

/** Options for dialogs that only their own buttons can close. */
const FIRM = { dismissible: false, mayGoBack: () => false, mask: '#0003', unasked: true }

/** Shows the operator's pop-ups after the start and after a login, one by one over the root page. */
export class HomePopups extends Controller {
  readonly homeRepository = new HomeRepository()
  /** The pop-ups that are still to be shown, the next one first. */
  popupList: HomePopupBean[] = []

  private readonly _newest = latest()
  /** The ids of the pop-ups that were shown. A guest who logs in doesn't see them again. */
  private readonly _shownIds = new Set<Id>()
  private _stopWaiting = () => {}

  /** The pop-ups are loaded once `_isHomeThere` returns `true`, so that they don't slow down the home page. */
  constructor(private readonly _isHomeThere: () => boolean) {
    super()
  }

  override onInit() {
    this.own(
      onPlayerReset(() => {
        this._drop()
        this._shownIds.clear()
      }),
    )
    EventBusUtils.listen({ login: () => this._begin() })
    this.watch(
      () => this._isRootFree,
      (isFree) => isFree && this.after(500, () => this._showHomePopupDialogs()),
    )
    this.watch(this._isHomeThere, () => this._begin())
  }

  private _begin() {
    this._drop()
    if (!this._isHomeThere()) return
    this._stopWaiting = this.after(2000, () => void this.getHomePopupList().catch(reportError))
  }

  private _drop() {
    this._stopWaiting()
    this._newest.drop()
    this.popupList = []
  }

  async getHomePopupList() {
    this.popupList = []
    const load = async () => {
      const popups = await this.homeRepository.getHomePopupList()
      const news = inShowingOrder(popups).filter(({ id }) => id === null || !this._shownIds.has(id))
      return news.length ? (await import('./prepare_popups')).preparePopups(news) : []
    }
    await this._newest(load(), (popups) => {
      this.popupList = popups
      this._showHomePopupDialogs()
    })
  }

  /** Whether nothing covers the root page: no other page or dialog, no toast and no announcement. */
  private get _isRootFree() {
    return (
      navigator.top?.name === '/root' &&
      !overlays.shown.length &&
      locator.find('RootController').maintenance.announcementStatus !== AnnouncementStatus.started
    )
  }

  private _showHomePopupDialogs() {
    const [next] = this.popupList
    if (!next || !this._isRootFree) return
    const taken = isAd(next) ? this.popupList.filter(isAd) : [next]
    this.popupList = this.popupList.filter((popup) => !taken.includes(popup))
    for (const { id } of taken) if (id !== null) this._shownIds.add(id)
    this._show(next, taken).catch(reportError)
  }

  private async _show(popup: HomePopupBean, taken: HomePopupBean[]) {
    const kind = kindOf(popup)
    if (kind === 'ad') await this._showHomePopupFaceDialog(taken)
    else if (kind === 'site') await this._showHomePopupSiteInfoDialog(popup)
    else if (kind === 'wheel') this._showHomeTurntableDialog(popup)
    else await this._showHomePopupFirstDepositDialog(popup)
  }

  private async _showHomePopupFaceDialog(ads: HomePopupBean[]) {
    if (isOverForToday(ADS_ARE_OVER)) return this._showHomePopupDialogs()
    const closed = await navigator.dialog(views.ad, { ads: ads.slice(0, ADS) }, FIRM)
    if (closed?.notToday) endForToday(ADS_ARE_OVER)
    if (!closed?.tapped) return
    this._homePopupClickAd(closed.tapped)
    await PopupAdScheme.goToPage(closed.tapped)
  }

  private async _showHomePopupSiteInfoDialog(popupBean: HomePopupBean) {
    await navigator.dialog(views.site, { popupBean, onSave: () => this._homePopupClickAd(popupBean) }, FIRM)
    this._showHomePopupDialogs()
  }

  private _showHomeTurntableDialog(popup: HomePopupBean) {
    const onClose = (wantsToSpin: boolean) => {
      layer.close()
      if (!wantsToSpin) return
      this._homePopupClickAd(popup)
      navigator.toNamed('/turntable')
    }
    // `preparePopups()` has replaced `specificInfo` by this record.
    const turntableInfo = popup.specificInfo as object as TurntableInfo
    const options = { ...FIRM, mask: 'var(--mask)' }
    const { layer } = navigator.dialog(views.wheel, { turntableInfo, onClose }, options)
    HomeReportEvent.faceShotPopUpWindowExposure(String(popup.activityType), String(popup.id))
  }

  private async _showHomePopupFirstDepositDialog(popup: HomePopupBean) {
    const { specificInfo } = popup
    // Skips an offer that is incomplete, or that the player didn't want to see again today. The next pop-up is shown
    // when he returns to the root page.
    if (!(specificInfo instanceof HomePopupSpecificInfo) || isOverForToday(offerIsOver())) return
    let isOffered = true
    if (!(await this._newest(isStillOffered(), (is) => (isOffered = is)))) return
    if (isOffered && !this._isRootFree) return void this.popupList.unshift(popup)
    if (!isOffered) return this._showHomePopupDialogs()
    const closed = await navigator.dialog(views.firstDeposit, { ratio: specificInfo.bonusRatio ?? '0' }, FIRM)
    if (closed?.notToday) endForToday(offerIsOver())
  }

  private _homePopupClickAd({ id }: HomePopupBean) {
    this.homeRepository.homePopupClickAd(id ?? 0).catch(reportError)
  }
}
