import { InvitationRepository } from '@/api/refer/invitation_repository'
import { Controller } from '@/kernel/controller'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { attempt, askBriefly, isRunning } from '@/network/attempt'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import { session, watchPlayer, watchPlace } from '@/session/session'
import type { ReferEranInvitationController } from '../refer_eran_invitation_controller'

/** The server books the payment before it counts anew. */
const COUNTED = 500
/** Exchange rates move the amount a little, and friends play on: only a payment takes away more than half of it. */
const REMAINDER = 0.5
const WISH = 'claim commission'

/** The payment of what the player has earned by inviting friends. */
export class Claim extends Controller {
  constructor(private readonly _standing: ReferEranInvitationController) {
    super()
  }

  get isClaiming() {
    return isRunning(WISH)
  }

  /** Congratulates once the money has been paid. */
  async inviteAndBetCommissionReceive() {
    if (!session.isLoggedIn) return void navigator.toNamed('/login')
    const isStillHere = watchPlace()
    const hadBonus = this._standing.hasAvailableBonus
    // What is on screen may have been claimed on another device.
    const isSamePlayer = watchPlayer()
    await askBriefly(this._standing.load(), null)
    if (!isSamePlayer()) return
    if (!this._standing.hasAvailableBonus)
      return KxToastWidget.showWarning(hadBonus ? 'bonus_claimed_before' : 'bonus_nothing_yet')
    const { avaliableTotalBonus, currency } = this._standing.summary
    const amount = avaliableTotalBonus ?? ''
    await attempt({
      key: WISH,
      send: () => InvitationRepository.receive(),
      isDone: () => this._isGone(amount),
      onDone: () => {
        EventBusUtils.fire('coinMoneyRefresh')
        this._standing.summary.avaliableTotalBonus = '0'
        this.after(COUNTED, () => void this._standing.fetchInvitationData())
        BonusDialog.congratulate(amount, currency ?? '', isStillHere)
      },
    })
  }

  private async _isGone(amount: string) {
    const { avaliableTotalBonus } = await InvitationRepository.summary()
    return Number(avaliableTotalBonus) < Number(amount) * REMAINDER
  }
}
