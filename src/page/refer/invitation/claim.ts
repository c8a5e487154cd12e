import { InvitationRepository } from '@/api/refer/invitation_repository'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { Doubts } from '@/network/doubts'
import { isPlacing, place, traceIf } from '@/network/orders'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import { session, whileOnTop } from '@/session/session'
import type { ReferEranInvitationController } from '../refer_eran_invitation_controller'

/** The server books the payment before it counts anew. */
const COUNTED = 500
/** Exchange rates move the amount a little, and friends play on: only a payment takes away more than half of it. */
const REMAINDER = 0.5
const WISH = 'claim commission'

interface Earned {
  amount: string
  currency: string
}

/** The payment of what the player has earned by inviting friends. */
export class Claim extends Controller {
  constructor(private readonly _standing: ReferEranInvitationController) {
    super()
  }

  get isClaiming() {
    return isPlacing(WISH)
  }

  private get _shown(): Earned {
    const { avaliableTotalBonus, currency } = this._standing.summary
    return { amount: avaliableTotalBonus ?? '', currency: currency ?? '' }
  }

  /** Congratulates once the money has been paid. */
  async inviteAndBetCommissionReceive() {
    if (!session.isLoggedIn) return void navigator.toNamed('/login')
    const isStillHere = whileOnTop()
    const hadBonus = this._standing.hasAvailableBonus
    // What he has claimed before, and not been told of, may be gone from the page.
    const earned = (new Doubts().of(WISH)?.about as Earned | undefined) ?? this._shown
    await place({
      wish: WISH,
      about: earned,
      // What is on screen may have been claimed on another device.
      prepare: async () => {
        await this._standing.load()
        Object.assign(earned, this._shown)
        if (this._standing.hasAvailableBonus) return true
        return hadBonus ? 'bonus_claimed_before' : 'bonus_nothing_yet'
      },
      send: () => InvitationRepository.receive(),
      known: [],
      look: async () => traceIf(await this._isGone(earned)),
      repeats: 'once',
      done: () => {
        EventBusUtils.fire('coinMoneyRefresh')
        this._standing.summary.avaliableTotalBonus = '0'
        this.after(COUNTED, () => void this._standing.fetchInvitationData())
        BonusDialog.congratulate(earned.amount, earned.currency, isStillHere)
      },
    })
  }

  private async _isGone({ amount }: Earned) {
    const { avaliableTotalBonus } = await InvitationRepository.summary()
    return Number(avaliableTotalBonus) < Number(amount) * REMAINDER
  }
}
