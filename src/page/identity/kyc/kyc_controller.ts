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

  /** Shows level 1 as approved (1) while it is still under review. */
  override get personStatus() {
    return this.person.levelOneBean.isOpen ? this.person.levelOneBean.auditStatus : 1
  }
  /** The pictures can be submitted only after level 1. */
  get canSubmitPictures() {
    return !this.person.levelOneBean.isOpen && this.pictures.isPhotoFilled
  }
}
