import type { KycAccountBean, KycLevelBean } from '@/api/identity/kyc_beans'
import { ID_CARD, idTypeOf } from '@/api/identity/document_types'
import { fetchKycAccount, fetchKycLevel } from '@/api/identity/kyc_records'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import type { DocumentPictures } from './document_pictures'
import type { LevelOneForm } from './level_one_form'
import { PapersController } from '../papers_controller'

type Papers = [account: KycAccountBean, levelOne: KycLevelBean, levelTwo: KycLevelBean]

/** Proves who the player is, in two levels that the operator reviews. */
export abstract class LevelsController extends PapersController<Papers> {
  abstract readonly person: LevelOneForm
  abstract readonly pictures: DocumentPictures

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

  /** How far the review of the person is, as the page tells it. */
  get personStatus() {
    return this.person.levelOneBean.auditStatus
  }
  /** The document whose pictures are asked for. */
  get documentCode() {
    const { auditStatus, typeCode } = this.person.levelOneBean
    return auditStatus === null ? ID_CARD : idTypeOf(typeCode)
  }
  /** The pictures may show another document than the one chosen so far. */
  get canChooseDocument() {
    return false
  }
  abstract get canSubmitPictures(): boolean
  /** Marks the sides that are missing. */
  asksForPictures = false

  /** Tells, as the next one does, whether the operator has taken it. */
  async submitPerson(): Promise<boolean> {
    const isTaken = await this.person.submit()
    if (isTaken) KxToastWidget.showSuccess('auth_level1_updated')
    return isTaken
  }
  async submitPictures(): Promise<boolean> {
    const isTaken = await this.pictures.submit(this.documentCode)
    if (isTaken) KxToastWidget.showSuccess('auth_level2_updated')
    return isTaken
  }
}
