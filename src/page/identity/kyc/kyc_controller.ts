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

  /** What is still looked at counts as done. */
  override get personStatus() {
    return this.person.levelOneBean.isOpen ? this.person.levelOneBean.auditStatus : 1
  }
  /** Pictures are looked at once the person is known. */
  get canSubmitPictures() {
    return !this.person.levelOneBean.isOpen && this.pictures.isPhotoFilled
  }
}
