/*
 * Joins the personal data (level 1) and the document pictures (level 2) into one page. The audit
 * status of level 1 links them: while it is `null`, the document can be chosen and the pictures
 * aren't sent.
 */
import { AccountKycDataCache } from '@/api/identity/account_kyc_data_cache'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { DocumentPictures } from '../kyc/document_pictures'
import { LevelsController } from '../kyc/levels_controller'
import { AccountPerson } from './account_person'

declare module '@/kernel/locator' {
  interface Controllers {
    AccountKycController: AccountKycController
  }
}

export class AccountKycController extends LevelsController {
  readonly person = this.part(new AccountPerson())
  readonly pictures = this.part(new DocumentPictures(new AccountKycDataCache()))

  /** The player can choose the type of document until he has submitted his personal data (level 1). */
  override get canChooseDocument() {
    return this.person.levelOneBean.auditStatus === null
  }
  /**
   * Doesn't look at missing pictures or at level 1, because `submitPictures()` answers those with
   * a hint.
   */
  get canSubmitPictures() {
    const { levelTwoBean, frontProof, backProof, isChanged } = this.pictures
    const isSending = frontProof.isSending || backProof.isSending
    return !isSending && (levelTwoBean.auditStatus === null || isChanged)
  }

  override async submitPictures() {
    // Checked first, so a player who lacks both is asked for the pictures before he is warned
    // about level 1.
    this.asksForPictures = !this.pictures.isPhotoFilled
    if (this.asksForPictures) return false
    if (!this.canChooseDocument) return super.submitPictures()
    KxToastWidget.showWarning('auth_validation_first')
    return false
  }
}
