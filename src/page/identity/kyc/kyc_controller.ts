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

  /** Once level 1 is submitted, it is shown as approved (1), even while the operator is still reviewing it. */
  override get personStatus() {
    return this.person.levelOneBean.isOpen ? this.person.levelOneBean.auditStatus : 1
  }
  /** The pictures can be submitted only after level 1. */
  get canSubmitPictures() {
    return !this.person.levelOneBean.isOpen && this.pictures.isPhotoFilled
  }
}
