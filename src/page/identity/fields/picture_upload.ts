import {
  getImageFileSizeFromUrl,
  handleLoadingDescr,
  NOTHING_LOADED,
  pictureFault,
  uploadImage,
} from '@/api/identity/kyc_pictures'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { AccountSelectPhotoSheet } from './account_select_photo_sheet'
import { expectPhoto, forgetPhoto, takeLatePhoto, type Side } from './late_photo'

/** Uploads the picture of one side of a document. Part of the form's controller. */
export class PictureUpload extends Controller {
  /** The address of the uploaded picture; empty until the upload is complete. */
  url = ''
  /** The local address of the picked picture, which is shown during the upload. */
  preview = ''
  loading = NOTHING_LOADED
  /** Whether the connection broke during the upload. The upload then has to be repeated. */
  isStuck = false
  private _picture: File | null = null
  private readonly _newest = latest()

  constructor(private readonly _side: Side) {
    super()
  }

  override onReturn() {
    if (this.isStuck) void this.send()
  }
  override onClose() {
    this.clear()
  }

  get isEmpty() {
    return !this.url && !this.preview
  }
  get isSending() {
    return this.preview !== '' && !this.url && !this.isStuck
  }

  clear() {
    this._newest.drop()
    URL.revokeObjectURL(this.preview)
    this._picture = null
    this.url = this.preview = ''
    this.loading = NOTHING_LOADED
    this.isStuck = false
  }

  /** Shows a picture that was uploaded earlier. */
  async showStored(url: string) {
    this.clear()
    this.url = url
    if (url)
      await this._newest(getImageFileSizeFromUrl(url), (size) => {
        if (size) this.loading = handleLoadingDescr(size, size)
      })
  }

  async pick() {
    expectPhoto(this._side)
    const picture = await AccountSelectPhotoSheet.show()
    forgetPhoto()
    await this._take(picture)
  }

  /** Uploads a photo that was taken while Android had closed the app. */
  async takeLate() {
    const photo = takeLatePhoto(this._side)
    if (photo) await this._take(await AccountSelectPhotoSheet.prepare(Promise.resolve(photo)))
  }

  private async _take(picture: File | null) {
    if (!picture || this.isClosed) return
    this.clear()
    const fault = pictureFault(picture.name, picture.size)
    if (fault) return KxToastWidget.showError(fault)
    this._picture = picture
    this.preview = URL.createObjectURL(picture)
    await this.send()
  }

  async send() {
    const picture = this._picture
    if (!picture) return
    this.isStuck = false
    const upload = uploadImage(picture, picture.name, (loading) => {
      if (picture === this._picture) this.loading = loading
    })
    try {
      await this._newest(upload, (url) => (this.url = url))
    } catch (error) {
      KxToastWidget.showError(kxErrorMessage(error))
      if (!(error instanceof NotSuccessException && error.isOutcomeUnknown)) return this.clear()
      this.loading = NOTHING_LOADED
      this.isStuck = true
    }
  }
}
