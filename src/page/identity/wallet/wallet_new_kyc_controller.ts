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

/** Submits personal data to the operator and, if a currency is given, to that currency's payment service. */
export class WalletNewKycController extends LevelOneController {
  readonly person = this.part(new PersonForm())
  private readonly _submitting = oneAtATime()

  constructor(private readonly _currency?: string) {
    super()
  }

  /** Data that the operator has approved can be submitted again, because the payment service may not have it. */
  override get canSubmit() {
    return this.person.isAllFieldsFilled
  }
  override get isSubmitting() {
    return this._submitting.busy
  }

  /**
   * Submits the form, then calls `onSubmitted`. Resolves with `true` if the payment service has accepted the player.
   */
  submit = (onSubmitted: () => void) =>
    this._submitting(async () => {
      const isStillHere = watchPlace()
      const isSubmitted = (await this.person.submit()) && (await this._createRechargeUserKyc())
      if (!isSubmitted || this.isClosed) return false
      KxToastWidget.showSuccess('auth_submit_success')
      onSubmitted()
      return isStillHere() && this._gotoBankPage()
    })

  private async _createRechargeUserKyc() {
    if (!this._currency || this.isClosed) return true
    const { tid, id } = session.user
    const { email, mobile, accountBean } = this.person
    // Removes the dialling code, which the player may have typed as well.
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
