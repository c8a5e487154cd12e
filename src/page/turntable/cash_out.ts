import { TurntableReportEvent } from '@/api/turntable/turntable_report_event'
import { type Paid, TurntableRepository } from '@/api/turntable/turntable_repository'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { type Layer, navigator } from '@/kernel/navigator'
import { oneAtATime } from '@/kernel/requests'
import { watchPlace } from '@/session/session'
import {
  showFirstDeposit,
  showPrizeSuccess,
  showRoundIsOver,
  showCashOutError,
} from './dialogs/result_dialogs'
import type { TurntableController } from './turntable_controller'

/** Pays what the player has won at the prize wheel into his wallet, once he has reached the target amount. */
export class CashOut extends Controller {
  private readonly _oneAtATime = oneAtATime()

  constructor(private readonly _wheel: TurntableController) {
    super()
  }

  get isSending() {
    return this._oneAtATime.busy
  }

  tap = () => {
    TurntableReportEvent.spinHomePageCashOutClick()
    const { turntableInfo, isActivityEnded } = this._wheel.state
    if (isActivityEnded) return this._wheel.showRoundEnd()
    if (!turntableInfo.isReached) return this._invite()
    return this._oneAtATime(() => this._cashOut())
  }

  /** Shows how much the player must still win to cash out, and lets him invite friends, who bring him spins. */
  private async _invite() {
    await navigator.dialog(() => import('./share/turntable_invite_dialog.vue'))
  }

  private async _cashOut() {
    const { state } = this._wheel
    const isStillHere = watchPlace()
    const page = navigator.top!
    const { firstRecharge, rewardDetailId, taskPushId } = state.turntableInfo
    try {
      // Reloads the player's data: a cash-out needs a deposit, and he may have just made one.
      if (!firstRecharge || !rewardDetailId) await this._wheel.refresh()
    } catch (error) {
      return isStillHere() ? showCashOutError(error) : undefined
    }
    const info = state.turntableInfo
    if (!isStillHere() || !info.hasTask) return
    if (info.taskPushId !== taskPushId) return void showRoundIsOver()
    if (!info.isReached) return this._invite()
    if (!info.firstRecharge) return void showFirstDeposit(info)
    const ending = await TurntableRepository.cashOut(info, {
      onDone: (paid) => void this._congratulate(paid, page, isStillHere),
      onRefused: showCashOutError,
    })
    // After a failed cash-out, reloads the prize wheel, because the player's round may be over.
    if (ending !== 'done' && ending !== 'dropped') void this._wheel.freeSpinShowInfo()
  }

  private async _congratulate(paid: Paid, page: Layer, isStillHere: () => boolean) {
    const isDone = await showPrizeSuccess(paid, isStillHere)
    if (isDone && navigator.layers.includes(page)) return page.close()
    // Reloads the page of the prize wheel if it is open, because it still shows the old round.
    if (locator.isRegistered('TurntableController'))
      void locator.find('TurntableController').freeSpinShowInfo({ isShowReloadUI: true })
  }
}
