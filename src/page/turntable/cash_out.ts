import { TurntableReportEvent } from '@/api/turntable/turntable_report_event'
import { type Paid, TurntableRepository } from '@/api/turntable/turntable_repository'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { type Layer, navigator } from '@/kernel/navigator'
import { oneAtATime } from '@/kernel/requests'
import { watchPlace } from '@/session/session'
import { showFirstDeposit, showPrizeSuccess, showRoundIsOver, tellRefusal } from './dialogs/result_dialogs'
import type { TurntableController } from './turntable_controller'

/** Pays the amount of the wheel into the wallet, once there is enough. */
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
    if (isActivityEnded) return this._wheel.tellEnd()
    if (!turntableInfo.isReached) return this._invite()
    return this._oneAtATime(() => this._cashOut())
  }

  /** Friends bring what is missing. */
  private async _invite() {
    await navigator.dialog(() => import('./share/turntable_invite_dialog.vue'))
  }

  private async _cashOut() {
    const { state } = this._wheel
    const isStillHere = watchPlace()
    const page = navigator.top!
    const { firstRecharge, rewardDetailId, taskPushId } = state.turntableInfo
    try {
      // He may have made a deposit since this was loaded.
      if (!firstRecharge || !rewardDetailId) await this._wheel.refresh()
    } catch (error) {
      return isStillHere() ? tellRefusal(error) : undefined
    }
    const info = state.turntableInfo
    if (!isStillHere() || !info.hasTask) return
    if (info.taskPushId !== taskPushId) return void showRoundIsOver()
    if (!info.isReached) return this._invite()
    if (!info.firstRecharge) return void showFirstDeposit(info)
    const ending = await TurntableRepository.cashOut(info, {
      onDone: (paid) => void this._congratulate(paid, page, isStillHere),
      onRefused: tellRefusal,
    })
    // The round may be over by now.
    if (ending !== 'done' && ending !== 'dropped') void this._wheel.freeSpinShowInfo()
  }

  private async _congratulate(paid: Paid, page: Layer, isStillHere: () => boolean) {
    const isDone = await showPrizeSuccess(paid, isStillHere)
    if (isDone && navigator.layers.includes(page)) return page.close()
    // Whoever has left and come back sees the round that is over.
    if (locator.isRegistered('TurntableController'))
      void locator.find('TurntableController').freeSpinShowInfo({ isShowReloadUI: true })
  }
}
