import { assign } from '@/kernel/assign'
import { UserRepository } from '@/api/account/user_repository'
import { KycLevelBean } from '@/api/identity/kyc_beans'
import { KycDraft } from '@/api/identity/kyc_draft'
import { fetchKycLevel } from '@/api/identity/kyc_records'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { oneAtATime } from '@/kernel/requests'
import { dataFrom } from '@/network/call_api'
import { attempt } from '@/network/attempt'
import { PictureUpload } from '../fields/picture_upload'

/** The second step of the identity check (level 2): the pictures of both sides of a document. */
export class DocumentPictures extends Controller {
  levelTwoBean = new KycLevelBean()
  readonly frontProof = this.part(new PictureUpload('frontProof'))
  readonly backProof = this.part(new PictureUpload('backProof'))
  private readonly _submitting = oneAtATime()

  constructor(private readonly _draft = new KycDraft()) {
    super()
  }

  override onInit() {
    // Stores each picture at once: Android may close the app while the camera is open for the second one.
    this.watch(
      () => this.frontProof.url + this.backProof.url,
      () => this._storeDraft(),
    )
  }
  override onClose() {
    this._storeDraft()
  }

  get isPhotoFilled() {
    return this.levelTwoBean.isOpen && this.frontProof.url !== '' && this.backProof.url !== ''
  }
  /** Whether the pictures differ from those that were submitted. */
  get isChanged() {
    return (['frontProof', 'backProof'] as const).some(
      (side) => this[side].url !== (this.levelTwoBean[side] ?? ''),
    )
  }
  get isSubmitting() {
    return this._submitting.busy
  }

  fill(level: KycLevelBean) {
    this.levelTwoBean = level
    level.isExpand = level.isOpen
    const draft = level.isOpen ? this._draft.read() : null
    for (const side of ['frontProof', 'backProof'] as const) {
      void this[side].showStored(draft?.[side] || level[side] || '')
      if (level.isOpen) void this[side].takeLate()
    }
  }

  /** Stores the pictures that were uploaded, but not submitted yet. */
  private _storeDraft() {
    const { levelTwoBean, frontProof, backProof } = this
    const fresh = ({ url }: PictureUpload, handedIn: string | null) => (url === handedIn ? '' : url)
    const proofs = {
      frontProof: fresh(frontProof, levelTwoBean.frontProof),
      backProof: fresh(backProof, levelTwoBean.backProof),
    }
    if (levelTwoBean.isOpen && (proofs.frontProof || proofs.backProof)) this._draft.write(proofs)
  }

  /** Submits the pictures. Resolves with `true` if that has worked. */
  async submit(typeCode: number): Promise<boolean> {
    const proofs = { frontProof: this.frontProof.url, backProof: this.backProof.url }
    const ending = await this._submitting(() =>
      attempt({
        key: 'identity, level 2',
        send: async () => void dataFrom(await UserRepository.updateKYCLevel2({ typeCode, ...proofs }), true),
        isDone: async () => !(await fetchKycLevel(2)).isOpen,
        onDone: (isLate) => {
          this._markSubmitted(typeCode, proofs)
          if (isLate) KxToastWidget.showSuccess('auth_level2_updated')
        },
      }),
    )
    return ending === 'done'
  }

  private _markSubmitted(typeCode: number, proofs: { frontProof: string; backProof: string }) {
    assign(this.levelTwoBean, { ...proofs, typeCode, auditStatus: 0, remark: null, isExpand: false })
    this._draft.clear()
  }
}
