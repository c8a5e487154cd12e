import type { KycLevelBean } from '@/api/identity/kyc_beans'
import { fetchKycAccount, fetchKycLevel } from '@/api/identity/kyc_records'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { NotSuccessException } from '@/network/response'
import { onConnections } from '@/platform/connectivity'
import { DocumentPictures } from './document_pictures'
import { PersonForm } from './person_form'

declare module '@/kernel/locator' {
  interface Controllers {
    KycController: KycController
  }
}

/** Proves who the player is, in two levels that the operator reviews. */
export class KycController extends Controller {
  viewState = ViewState.initializing
  readonly person = this.part(new PersonForm())
  readonly pictures = this.part(new DocumentPictures())
  private readonly _newest = latest()

  override onInit() {
    onConnections(([first]) => {
      if (first !== 'none' && this.viewState === ViewState.error) void this.getData()
    })
    EventBusUtils.listen({ identityReviewed: () => void this._followReview().catch(reportError) })
    return this.getData()
  }

  async getData() {
    this.viewState = ViewState.busy
    try {
      const records = Promise.all([fetchKycAccount(), fetchKycLevel(1), fetchKycLevel(2)])
      await this._newest(records, ([account, levelOne, levelTwo]) => {
        this.person.fill(account, levelOne)
        this.pictures.fill(levelTwo)
        this.viewState = ViewState.idle
      })
    } catch (error) {
      if (!(error instanceof NotSuccessException)) reportError(error)
      this.viewState = ViewState.error
    }
  }

  /** Pictures are looked at once the person is known. */
  get canSubmitPictures() {
    return !this.person.levelOneBean.isOpen && this.pictures.isPhotoFilled
  }

  async submitPerson() {
    const isTaken = await this.person.submit()
    if (isTaken) KxToastWidget.showSuccess('auth_level1_updated')
    return isTaken
  }

  async submitPictures() {
    if (await this.pictures.submit(this.person.levelOneBean.typeCode ?? 1))
      KxToastWidget.showSuccess('auth_level2_updated')
  }

  /** Shows the reviewer's decision, and leaves alone what the player is typing. */
  private async _followReview() {
    if (this.viewState !== ViewState.idle) return
    const [levelOne, levelTwo] = await Promise.all([fetchKycLevel(1), fetchKycLevel(2)])
    decide(this.person.levelOneBean, levelOne)
    decide(this.pictures.levelTwoBean, levelTwo)
  }
}

function decide(shown: KycLevelBean, { auditStatus, remark, isOpen }: KycLevelBean) {
  if (shown.auditStatus === auditStatus) return
  Object.assign(shown, { auditStatus, remark, isExpand: isOpen })
}
