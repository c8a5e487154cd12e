import type { TurntableInfo } from '@/api/turntable/turntable_info'
import { TurntableReportEvent } from '@/api/turntable/turntable_report_event'
import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { type Layer, navigator } from '@/kernel/navigator'
import { single } from '@/kernel/requests'
import { dataIn } from '@/network/data_of'
import { outcomeOf } from '@/network/outcome_of'
import { kxErrorMessage, NetworkErrorType, NotSuccessException } from '@/network/response'
import { session } from '@/session/session'
import { showBonusTimeOut, showFirstDeposit, showPrizeSuccess } from './dialogs/result_dialogs'
import type { TurntableController } from './turntable_controller'

/** The player has cashed out lately; the refusal's message is when he can again. */
const TOO_EARLY = 10200016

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

    const { token } = session.user
    const page = navigator.top!
    this.isSending = true
    try {
      const { firstRecharge, rewardDetailId } = state.turntableInfo
      // He may have made a deposit since this was loaded.
      if (!firstRecharge || !rewardDetailId) await this._wheel.freeSpinShowInfo()
      const info = state.turntableInfo
      if (!info.isReached) return
      if (!info.firstRecharge) return void showFirstDeposit(info)
      const paid = await this.receiveBonus(info)
      if (session.user.token === token) void this._congratulate(paid, page)
    } catch (error) {
      if (session.user.token === token) tellRefusal(error)
    } finally {
      this.isSending = false
    }
  }

  /** Gives what has been paid into which wallet; fails when nothing was. */
  async receiveBonus({ bonusAmount, rewardCurrency, rewardDetailId, taskPushId }: TurntableInfo) {
    if (!rewardDetailId) throw NetworkErrorType.dataError.toException()
    const find = async () => {
      const { records } = await TurntableRepository.fetchFreeSpinRecord(1)
      return records?.find(({ taskId }) => taskId === String(taskPushId))
    }
    await outcomeOf(
      async () =>
        dataIn(await TurntableRepository.receiveBonus([rewardDetailId], String(session.user.id)), true),
      async () => !!(await find()),
    )
    // Often in another currency than that of the wheel.
    const { amount, currency } = (await find().catch(() => null)) ?? {}
    return { amount: amount ?? bonusAmount, currency: currency ?? rewardCurrency }
  }

  private async _congratulate(paid: { amount: string; currency: string }, page: Layer) {
    if (await showPrizeSuccess(paid)) page.close()
    else void this._wheel.freeSpinShowInfo({ isShowReloadUI: true })
  }
}

function tellRefusal(error: unknown) {
  const end = error instanceof NotSuccessException && error.code === TOO_EARLY && Number(error.message)
  if (end) showBonusTimeOut(end)
  else KxToastWidget.showError(kxErrorMessage(error))
}
