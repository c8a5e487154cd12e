import { InvitationRepository } from '@/api/refer/invitation_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { single } from '@/kernel/requests'
import { outcomeOf } from '@/network/outcome_of'
import { kxErrorMessage } from '@/network/response'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import { whileHere } from '@/session/session'
import type { ReferEranInvitationController } from '../refer_eran_invitation_controller'

/** The server books the payment before it counts anew. */
const COUNTED = 500
/** Exchange rates move the amount a little; only a payment leaves next to nothing of it. */
const REMAINDER = 0.1

/** Outlasts the page: a claim may still be on its way when the player comes back. */
const oneAtATime = single()

/** The payment of what the player has earned by inviting friends. */
export class Claim extends Controller {
  constructor(private readonly _standing: ReferEranInvitationController) {
    super()
  }

  get isClaiming() {
    return oneAtATime.busy
  }

  /** Congratulates once the money has been paid. */
  inviteAndBetCommissionReceive = () => oneAtATime(() => this._receive())

  private async _receive() {
    const hasLeft = whileHere()
    try {
      // What is on screen may have been claimed on another device.
      await this._standing.load()
      if (hasLeft()) return
      const { currency, avaliableTotalBonus: amount } = this._standing.summary
      if (!this._standing.hasAvailableBonus) return
      await outcomeOf(
        () => InvitationRepository.receive().then(() => true),
        () => this._isGone(amount!),
      )
      if (hasLeft()) return
      EventBusUtils.fire('coinMoneyRefresh')
      this.after(COUNTED, () => void this._standing.fetchInvitationData())
      void BonusDialog.getBonusDialog(amount!, currency ?? '')
    } catch (error) {
      if (!hasLeft()) KxToastWidget.showError(kxErrorMessage(error))
    }
  }

  private async _isGone(amount: string) {
    const { avaliableTotalBonus } = await InvitationRepository.summary()
    return Number(avaliableTotalBonus) < Number(amount) * REMAINDER
  }
}
