import { assign } from '@/kernel/assign'
import type { TurntableInfo } from '@/api/turntable/turntable_info'
import { TurntableReportEvent } from '@/api/turntable/turntable_report_event'
import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { keepAnswer, lastAnswer } from '@/common/status/last_answers'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { countdown } from '@/kernel/countdown'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { latest } from '@/kernel/requests'
import { serverNow } from '@/kernel/server_time'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { askToLogIn } from '@/page/account/session/log_in'
import { session } from '@/session/session'
import { CashOut } from './cash_out'
import { showHasEnded, showRoundIsOver } from './dialogs/result_dialogs'
import { Lottery } from './lottery'
import { LuckyBonus } from './lucky_bonus'
import { listsOf, TurntableState } from './turntable_state'

declare module '@/kernel/locator' {
  interface Controllers {
    TurntableController: TurntableController
  }
}

/** The server's code if the prize wheel is unavailable. Its message says why. */
const ACTIVITY_ERROR = 500
const HIGHLIGHT = 3000
const QUESTION = 'prize wheel'

/** Loads the player's round of the prize wheel, and holds everything that its page shows. */
export class TurntableController extends Controller {
  readonly state = new TurntableState()
  readonly lottery = this.part(new Lottery(this))
  readonly luckyBonus = this.part(new LuckyBonus(this))
  readonly cashOut = this.part(new CashOut(this))

  private readonly _newest = latest()
  private _stopClock = () => {}
  private _keep = keepAnswer(undefined)

  override onInit() {
    const reload = () => void this.freeSpinShowInfo({ isShowReloadUI: true })
    EventBusUtils.listen({
      login: () => {
        assign(this.state, new TurntableState())
        reload()
      },
    })
    this._restore()
    reload()
  }

  /** Shows the data of the last visit until the server has answered. Until then, the page takes no taps. */
  private _restore() {
    const last = lastAnswer<TurntableInfo>(QUESTION)
    const left = (last?.endTimestamp ?? 0) - serverNow()
    if (!last || left <= 0) return
    assign(this.state, { turntableInfo: last, lists: listsOf(last), isFromBefore: true })
    this.state.turntableInfo.remainingSeconds = Math.trunc(left / 1000)
  }

  /** Reloads the wheel: a friend may have helped, or a spin may have counted although its answer got lost. */
  override async onReturn() {
    const { state } = this
    if (state.isSpinning || state.coinAmount) return
    const { errorMessage, turntableInfo } = state
    const { endTimestamp } = turntableInfo
    // If the player's round is over, tells him so before the new round is loaded, which removes his winnings.
    if (this.isOnTop && !errorMessage && endTimestamp && endTimestamp <= serverNow())
      return this.showRoundEnd()
    await this.freeSpinShowInfo({ isShowReloadUI: !!errorMessage })
    void this.queryLotteryRecords()
    void this.state.lists.helpers.load()
  }

  override onClose() {
    this._stopClock()
  }

  /** Whether the player is looking at the wheel. If another page is on top, nothing should open over it. */
  get isOnTop() {
    return !this.isClosed && navigator.top?.name === '/turntable'
  }

  /** Loads the player's round. Throws if that fails. */
  refresh() {
    this._keep = keepAnswer(QUESTION)
    return this._newest(TurntableRepository.activity(), (info) => this._show(info))
  }

  /** Loads the player's round. With `isShowReloadUI`, the page shows a loading animation, or why loading has failed. */
  async freeSpinShowInfo({ isShowReloadUI = false } = {}) {
    const { state } = this
    if (isShowReloadUI) assign(state, { isLoading: true, errorMessage: '' })
    try {
      await this.refresh()
    } catch (error) {
      if (this.isClosed) return
      if (state.isLoading) state.errorMessage = kxErrorMessage(error)
      else if (error instanceof NotSuccessException && error.code === ACTIVITY_ERROR)
        KxToastWidget.showError(error.message)
      state.isLoading = false
    }
  }

  private _show(info: TurntableInfo) {
    if (this.isClosed) return
    const { state } = this
    const isOther = state.turntableInfo.taskPushId !== info.taskPushId
    const isNew = state.isLoading || isOther
    info.receivedTime = Date.now()
    assign(state, { turntableInfo: info, isLoading: false, isFromBefore: false })
    if (isOther) state.lists = listsOf(info)
    this._keep(info)
    this._stopClock()
    if (!info.hasTask) return void this._showPreparation()
    state.isActivityEnded = false
    this._stopClock = countdown(info.remainingSeconds, (left) => {
      state.turntableInfo.remainingSeconds = left
      if (!left) state.isActivityEnded = true
    })
    if (isNew) {
      void this.queryLotteryRecords()
      void state.lists.helpers.load()
    }
    void this.luckyBonus.offerIfDue()
    if (info.easyStatus === 1 && info.freeSpinRewardConfigVO.animation === 1) this.showEasyCashOut()
  }

  private async _showPreparation() {
    if (!this.isOnTop) return
    const page = navigator.top!
    if (await showHasEnded('spins_tip_type_3_title', 'spins_tip_type_3_content')) page.close()
  }

  /** Tells the player that his round has ended, and loads the next one. */
  async showRoundEnd() {
    await showRoundIsOver()
    void this.freeSpinShowInfo({ isShowReloadUI: true })
  }

  /** Shows the player's new amount at once, and then checks it with the server. */
  async changeMyAmount(newAmount: string) {
    const { state } = this
    state.turntableInfo.getDiyData({ newAmount })
    // `isEasy`: a dialog with free spins opens next. The wheel reloads when that dialog closes, so not now.
    const isEasy = state.freeSpinData.easyStatus === 1
    if (!state.turntableInfo.isReached && (isEasy || !session.isLoggedIn)) return
    // Reloads the wheel: only the server knows the id for a cash-out, and what the player has won on other phones.
    await this.freeSpinShowInfo()
    if (!state.turntableInfo.isReached) return
    state.showAmountHighlight = true
    this.after(HIGHLIGHT, () => (state.showAmountHighlight = false))
  }

  /** Adds an amount that the player has won on another page, and gives him one more spin. */
  receive(amount: number) {
    this.after(1000, () => this.lottery.collect(String(amount)))
    this.after(2000, () => {
      navigator.dialog(
        () => import('./dialogs/turntable_get_free_spin_dialog.vue'),
        {},
        { dismissible: false },
      )
    })
  }

  addCount(spins: number) {
    this.state.turntableInfo.spinCount += spins
  }

  /** Opens the dialog that gives the player free spins. */
  showEasyCashOut() {
    if (!this.isOnTop) return
    const { taskPushId, rewardCurrency, freeSpinRewardConfigVO: config } = this.state.turntableInfo
    this.state.turntableInfo.easyStatus = 2
    const { triggerRewardCount, freeRewardAmount } = config
    navigator.dialog(
      () => import('./dialogs/cash_out_animation_page.vue'),
      { triggerRewardCount, freeRewardAmount, rewardCurrency },
      { dismissible: false, mayGoBack: () => false },
    )
    TurntableRepository.modifyEasyStatus(taskPushId)
  }

  /** Reloads the wins that are listed below the wheel. */
  queryLotteryRecords() {
    return this.state.lists.lotteryRecords.load()
  }

  async barItemClick() {
    TurntableReportEvent.spinHomePageHistoryClick()
    if (await askToLogIn()) navigator.toNamed('/turntable_record')
  }

  openRulePage() {
    TurntableReportEvent.spinHomePageRuleClick()
    navigator.to(() => import('./rules/turntable_rule_page.vue'))
  }
}
