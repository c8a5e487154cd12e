import type { KycAccountBean, KycLevelBean } from '@/api/identity/kyc_beans'
import { fetchKycAccount, fetchKycLevel } from '@/api/identity/kyc_records'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { single } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { session } from '@/session/session'
import { PersonForm } from '../kyc/person_form'
import { PapersController } from '../papers_controller'

declare module '@/kernel/locator' {
  interface Controllers {
    WalletNewKycController: WalletNewKycController
  }
}

type Papers = [account: KycAccountBean, levelOne: KycLevelBean]

/** Tells the operator who the player is and, for a currency, its payment service too. */
export class WalletNewKycController extends PapersController<Papers> {
  readonly person = this.part(new PersonForm())
  private readonly _submitting = single()

  constructor(private readonly _currency?: string) {
    super()
  }

  protected fetch(): Promise<Papers> {
    return Promise.all([fetchKycAccount(), fetchKycLevel(1)])
  }
  protected fill(papers: Papers) {
    this.person.fill(...papers)
  }
  protected async followReview() {
    this.person.levelOneBean.follow(await fetchKycLevel(1))
  }

  /** Also what the operator has accepted long ago: the payment service may not know it. */
  get canSubmit() {
    return this.person.isAllFieldsFilled
  }
  get isSubmitting() {
    return this._submitting.busy
  }

  /** `taken` is called once the operator has the form. Tells whether the payment service lets the player go on. */
  submit = (taken: () => void) =>
    this._submitting(async () => {
      if (!(await this.person.submit()) || this.isClosed) return false
      taken()
      if (!this._currency || !(await this._createRechargeUserKyc(this._currency))) return false
      return this._gotoBankPage(this._currency)
    })

  private async _createRechargeUserKyc(currency: string) {
    const { tid, id } = session.user
    const { email, mobile } = this.person
    try {
      await WalletRepository.kycBank(currency, email.whole ?? '', mobile.whole || undefined, tid, id)
      return !this.isClosed
    } catch (error) {
      if (!this.isClosed) KxToastWidget.showError(kxErrorMessage(error))
      return false
    }
  }

  private async _gotoBankPage(currency: string) {
    KxToastWidget.showSuccess('Submit success')
    return (await navigator.to<boolean>(() => import('./wallet_bank_page.vue'), { currency })) === true
  }
}
