/*
 * Loads and shows the referral figures of one period from PERIODS. A new period or a new session
 * token drops the request under way, shows stored figures if there are any, and then asks the
 * server. The view is idle once figures are shown, and turns to an error if a refresh fails. The
 * key that stored figures are read by also goes along with each request.
 */
import { MyDataBean } from '@/api/refer/my_data_bean'
import { ReferralCommissionRepository } from '@/api/refer/referral_commission_repository'
import { RecordUtil } from '@/common/dates/record_util'
import { serverToday } from '@/common/dates/server_days'
import { RefreshController } from '@/common/lists/refresh_controller'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { session } from '@/session/session'
import { tr } from '@/translation/message'
import { PERIODS } from './periods'

declare module '@/kernel/locator' {
  interface Controllers {
    MyDataController: MyDataController
  }
}

/** The figures of the player's referral teams in a period. */
export class MyDataController extends Controller {
  /**
   * An index into PERIODS, where 1 is today.
   */
  periodIndex = 1
  viewState = ViewState.initializing
  dataBean = new MyDataBean()
  readonly refreshController = new RefreshController()
  private readonly _newest = latest()

  override onInit() {
    // Runs at once for the first load, and again after each login or logout, because the token
    // changes then.
    this.watch(
      () => session.user.token,
      () => this.tabChangeIdx(this.periodIndex),
      { immediate: true },
    )
  }

  override async onReturn() {
    // Reloads quietly: if this fails, the figures on the screen stay and no error appears.
    if (this.viewState === ViewState.idle) await this._load().catch(() => {})
  }

  tabChangeIdx(index: number) {
    this.periodIndex = index
    this._restore()
    void this.refreshData()
  }

  retry() {
    this.viewState = ViewState.busy
    void this.refreshData()
  }

  onRefresh = () => this.refreshData()

  async refreshData() {
    try {
      await this._load()
    } catch (error) {
      this.viewState = ViewState.error
      KxToastWidget.showError(kxErrorMessage(error))
    }
  }

  /**
   * Leaves failures to the caller: refreshData reports them, while onReturn ignores them.
   */
  private async _load() {
    if (!session.isLoggedIn) return
    const [begin, end] = PERIODS[this.periodIndex]!.days(serverToday())
    const figures = ReferralCommissionRepository.fetchMyData(
      RecordUtil.timeToStartTimeStr(begin),
      RecordUtil.timeToEndTimeStr(end),
      this._cacheKey,
    )
    await this._newest(figures, (bean) => this._show(bean))
  }

  /**
   * Differs by period and player, so that neither shows the figures of another. The title is
   * translated, so the language can change the key too.
   */
  private get _cacheKey() {
    return `${tr(PERIODS[this.periodIndex]!.title)}${session.user.id}`
  }

  /** Shows the stored figures of this period until the new ones have loaded. A guest sees zeros. */
  private _restore() {
    // A late answer for the previous period or player must not appear under the new one.
    this._newest.drop()
    // For a guest, _load returns without an answer, so the idle state has to be set here.
    if (!session.isLoggedIn) return this._show(new MyDataBean())
    this.viewState = ViewState.busy
    const kept = KxSharedPrefsUtil.getJson(this._cacheKey, (json) => MyDataBean.fromJson(json))
    if (kept) this._show(kept)
  }

  private _show(bean: MyDataBean) {
    this.dataBean = bean
    this.viewState = ViewState.idle
  }
}
