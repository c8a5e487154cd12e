import type { KycAccountBean, KycLevelBean } from '@/api/identity/kyc_beans'
import { fetchKycAccount, fetchKycLevel } from '@/api/identity/kyc_records'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { PapersController } from '../papers_controller'
import { DocumentPictures } from './document_pictures'
import { PersonForm } from './person_form'

declare module '@/kernel/locator' {
  interface Controllers {
    KycController: KycController
  }
}

type Papers = [account: KycAccountBean, levelOne: KycLevelBean, levelTwo: KycLevelBean]

/** Proves who the player is, in two levels that the operator reviews. */
export class KycController extends PapersController<Papers> {
  readonly person = this.part(new PersonForm())
  readonly pictures = this.part(new DocumentPictures())

  protected fetch(): Promise<Papers> {
    return Promise.all([fetchKycAccount(), fetchKycLevel(1), fetchKycLevel(2)])
  }
  protected fill([account, levelOne, levelTwo]: Papers) {
    this.person.fill(account, levelOne)
    this.pictures.fill(levelTwo)
  }
  protected async followReview() {
    const [levelOne, levelTwo] = await Promise.all([fetchKycLevel(1), fetchKycLevel(2)])
    this.person.levelOneBean.follow(levelOne)
    this.pictures.levelTwoBean.follow(levelTwo)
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
}
