import type { KycAccountBean, KycLevelBean } from '@/api/identity/kyc_beans'
import { ID_CARD, idTypeOf } from '@/api/identity/document_types'
import { fetchKycAccount, fetchKycLevel } from '@/api/identity/kyc_records'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { inBackground } from '@/kernel/requests'
import type { DocumentPictures } from './document_pictures'
import type { LevelOneForm } from './level_one_form'
import { PapersController } from '../papers_controller'

type Papers = [account: KycAccountBean, levelOne: KycLevelBean, levelTwo: KycLevelBean]

/** The identity check. It has two steps: personal data (level 1), and pictures of a document (level 2). */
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
    await Promise.all([
      this._follow(this.person.levelOneBean, 1),
      this._follow(this.pictures.levelTwoBean, 2),
    ])
  }
  private async _follow(shown: KycLevelBean, level: 1 | 2) {
    const { auditStatus } = shown
    const reviewed = await fetchKycLevel(level)
    // Ignores a late answer if the player has submitted this level in the meantime.
    if (shown.auditStatus !== auditStatus || reviewed.auditStatus === auditStatus) return
    shown.follow(reviewed)
    // Level 1 isn't expanded, because that would push away what the player is about to tap in level 2.
    if (level === 2 && reviewed.isOpen) shown.isExpand = true
  }

  /** The state of the review of the personal data, as the page shows it. */
  get personStatus() {
    return this.person.levelOneBean.auditStatus
  }
  /** The type of document whose pictures are needed. */
  get documentCode() {
    const { auditStatus, typeCode } = this.person.levelOneBean
    return auditStatus === null ? ID_CARD : idTypeOf(typeCode)
  }
  /** Whether the player can still choose the type of document for the pictures. */
  get canChooseDocument() {
    return false
  }
  abstract get canSubmitPictures(): boolean
  /** Whether missing pictures are marked. */
  asksForPictures = false

  /** Submits the personal data. Resolves with `true` if that has worked. */
  async submitPerson(): Promise<boolean> {
    const isSubmitted = await this.person.submit()
    if (!isSubmitted) return false
    KxToastWidget.showSuccess('auth_level1_updated')
    // The server may want other pictures for the new personal data.
    inBackground(this._follow(this.pictures.levelTwoBean, 2))
    return true
  }
  async submitPictures(): Promise<boolean> {
    const isSubmitted = await this.pictures.submit(this.documentCode)
    if (isSubmitted) KxToastWidget.showSuccess('auth_level2_updated')
    return isSubmitted
  }
}
