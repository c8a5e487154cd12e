import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { nationalNumber } from '@/common/validators/phone_number'
import { navigator } from '@/kernel/navigator'
import { oneAtATime } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { session, watchPlace } from '@/session/session'
import { PersonForm } from '../kyc/person_form'
import { LevelOneController } from './level_one_controller'

declare module '@/kernel/locator' {
  interface Controllers {
    WalletNewKycController: WalletNewKycController
  }
}

/** Tells the operator who the player is and, for a currency, its payment service too. */
export class WalletNewKycController extends LevelOneController {
  readonly person = this.part(new PersonForm())
  private readonly _submitting = oneAtATime()

  constructor(private readonly _currency?: string) {
    super()
  }

  /** Also what the operator has accepted long ago: the payment service may not know it. */
  override get canSubmit() {
    return this.person.isAllFieldsFilled
  }
  override get isSubmitting() {
    return this._submitting.busy
  }

  /** `taken` is called once all who ask have the form. Tells whether the payment service lets the player go on. */
  submit = (taken: () => void) =>
    this._submitting(async () => {
      const isStillHere = watchPlace()
      const isTaken = (await this.person.submit()) && (await this._createRechargeUserKyc())
      if (!isTaken || this.isClosed) return false
      KxToastWidget.showSuccess('auth_submit_success')
      taken()
      return isStillHere() && this._gotoBankPage()
    })

  private async _createRechargeUserKyc() {
    if (!this._currency || this.isClosed) return true
    const { tid, id } = session.user
    const { email, mobile, accountBean } = this.person
    // As the operator hears it.
    const number = nationalNumber(accountBean.mobileArea ?? '', mobile.whole!)
    try {
      await WalletRepository.kycBank(this._currency, email.whole!, number, tid, id)
      return true
    } catch (error) {
      if (!this.isClosed) KxToastWidget.showError(kxErrorMessage(error))
      return false
    }
  }

  private async _gotoBankPage() {
    const currency = this._currency
    return !!currency && !!(await navigator.to(() => import('./wallet_bank_page.vue'), { currency }))
  }
}
