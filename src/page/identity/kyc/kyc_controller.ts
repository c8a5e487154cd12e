import { DocumentPictures } from './document_pictures'
import { LevelsController } from './levels_controller'
import { PersonForm } from './person_form'

declare module '@/kernel/locator' {
  interface Controllers {
    KycController: KycController
  }
}

export class KycController extends LevelsController {
  readonly person = this.part(new PersonForm())
  readonly pictures = this.part(new DocumentPictures())

  /** Personal data are shown as approved (1) once the player has submitted them, even during the review. */
  override get personStatus() {
    return this.person.levelOneBean.isOpen ? this.person.levelOneBean.auditStatus : 1
  }
  /** The pictures of the document can be submitted only after the personal data. */
  get canSubmitPictures() {
    return !this.person.levelOneBean.isOpen && this.pictures.isPhotoFilled
  }
}
