import { InvitationRepository } from '@/api/refer/invitation_repository'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { isPlacing, place } from '@/network/orders'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import type { ReferEranInvitationController } from '../refer_eran_invitation_controller'

/** The server books the payment before it counts anew. */
const COUNTED = 500
/** Exchange rates move the amount a little; only a payment leaves next to nothing of it. */
const REMAINDER = 0.1
const WISH = 'claim commission'

/** The payment of what the player has earned by inviting friends. */
export class Claim extends Controller {
  constructor(private readonly _standing: ReferEranInvitationController) {
    super()
  }

  get isClaiming() {
    return isPlacing(WISH)
  }

  /** Congratulates once the money has been paid. */
  inviteAndBetCommissionReceive() {
    let amount = ''
    let currency = ''
    return place({
      wish: WISH,
      // What is on screen may have been claimed on another device.
      prepare: async () => {
        await this._standing.load()
        const { summary, hasAvailableBonus } = this._standing
        amount = summary.avaliableTotalBonus ?? ''
        currency = summary.currency ?? ''
        return hasAvailableBonus
      },
      send: () => InvitationRepository.receive(),
      known: [],
      look: async () => ((await this._isGone(amount)) ? [{ key: WISH, result: undefined }] : []),
      done: () => {
        EventBusUtils.fire('coinMoneyRefresh')
        this.after(COUNTED, () => void this._standing.fetchInvitationData())
        void BonusDialog.getBonusDialog(amount, currency)
      },
    })
  }

  private async _isGone(amount: string) {
    const { avaliableTotalBonus } = await InvitationRepository.summary()
    return Number(avaliableTotalBonus) < Number(amount) * REMAINDER
  }
}
