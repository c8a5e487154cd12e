import { TurntableReportEvent } from '@/api/turntable/turntable_report_event'
import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { Controller } from '@/kernel/controller'
import { type Layer, navigator } from '@/kernel/navigator'
import { single } from '@/kernel/requests'
import { whileHere } from '@/session/session'
import { showFirstDeposit, showPrizeSuccess, tellRefusal } from './dialogs/result_dialogs'
import type { TurntableController } from './turntable_controller'

/** Pays the amount of the wheel into the wallet, once there is enough. */
export class CashOut extends Controller {
  private readonly _oneAtATime = single()
  isSending = false

  constructor(private readonly _wheel: TurntableController) {
    super()
  }

  tap = () => {
    TurntableReportEvent.spinHomePageCashOutClick()
    return this._oneAtATime(() => this._cashOut())
  }

  private async _cashOut() {
    const { state } = this._wheel
    if (!state.turntableInfo.isReached)
      return void (await navigator.dialog(() => import('./share/turntable_invite_dialog.vue')))

    const hasLeft = whileHere()
    const page = navigator.top!
    this.isSending = true
    try {
      const { firstRecharge, rewardDetailId } = state.turntableInfo
      // He may have made a deposit since this was loaded.
      if (!firstRecharge || !rewardDetailId) await this._wheel.refresh()
      const info = state.turntableInfo
      if (hasLeft() || !info.isReached) return
      if (!info.firstRecharge) return void showFirstDeposit(info)
      const paid = await TurntableRepository.cashOut(info)
      if (!hasLeft()) void this._congratulate(paid, page)
    } catch (error) {
      if (hasLeft()) return
      tellRefusal(error)
      // The round may be over by now.
      void this._wheel.freeSpinShowInfo()
    } finally {
      this.isSending = false
    }
  }

  private async _congratulate(paid: { amount: string; currency: string }, page: Layer) {
    if (await showPrizeSuccess(paid)) page.close()
    else void this._wheel.freeSpinShowInfo({ isShowReloadUI: true })
  }
}
