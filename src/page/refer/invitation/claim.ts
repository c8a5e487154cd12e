import { InvitationRepository } from '@/api/refer/invitation_repository'
import { plainPrizeText } from '@/common/amounts/prize_text'
import { Controller } from '@/kernel/controller'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { oneAtATime } from '@/kernel/requests'
import { attempt, askBriefly } from '@/network/attempt'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import { onPlayerReset, session, watchPlayer, watchPlace } from '@/session/session'
import type { ReferEranInvitationController } from '../refer_eran_invitation_controller'

/** How many milliseconds the server needs after a payment until its figures include it. */
const BOOKING_TIME = 500

/** Shared by all visits of the page: a claim may still be running when the player reopens it. */
let runOnce = oneAtATime()
onPlayerReset(() => (runOnce = oneAtATime()))

/** Pays out what the player has earned by inviting friends. */
export class Claim extends Controller {
  constructor(private readonly _standing: ReferEranInvitationController) {
    super()
  }

  get isClaiming() {
    return runOnce.busy
  }

  /** Claims the bonus. Once it is paid, a dialog congratulates the player. */
  inviteAndBetCommissionReceive() {
    if (!session.isLoggedIn) return void navigator.toNamed('/login')
    return runOnce(() => this._receive())
  }

  private async _receive() {
    const isStillHere = watchPlace()
    // Reloads the amount first, because the player may have claimed it on another device.
    const isSamePlayer = watchPlayer()
    await askBriefly(this._standing.load())
    if (!isSamePlayer()) return
    if (!this._standing.hasAvailableBonus) return KxToastWidget.showWarning('bonus_nothing_yet')
    const { avaliableTotalBonus, currency } = this._standing.summary
    const amount = avaliableTotalBonus ?? ''
    const ending = await attempt({
      key: 'claim commission',
      send: () => InvitationRepository.receive(),
      untold: 'bonus_untold',
      onDone: () => {
        EventBusUtils.fire('coinMoneyRefresh')
        this._standing.summary.avaliableTotalBonus = '0'
        this.after(BOOKING_TIME, () => void this._standing.fetchInvitationData())
        BonusDialog.congratulate(amount, currency ?? '', isStillHere, plainPrizeText)
      },
    })
    // Shows what is left to claim: a claim without an answer may have worked.
    if (ending === 'failed' || ending === 'unknown') await this._standing.fetchInvitationData()
  }
}
