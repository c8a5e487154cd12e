import { MAX_SIZE } from '@/api/identity/kyc_pictures'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { pickPicture } from '@/platform/camera'
import type { TextKey } from '@/translation/message'
import { smallPicture } from './small_picture'

/** The messages for errors of the camera, by their names. */
const FAULTS: Record<string, TextKey> = {
  NotAllowedError: 'wallet_not_allowed_error',
  NotFoundError: 'wallet_not_found_error',
}

export class AccountSelectPhotoSheet {
  /**
   * Lets the player take or choose a picture of a document. Resolves with `null` if he cancels or if the
   * picture can't be used.
   */
  static async show(): Promise<File | null> {
    const source = await navigator.sheet(
      () => import('./account_select_photo_sheet.vue'),
      {},
      { mask: '#0006' },
    )
    return source ? AccountSelectPhotoSheet.prepare(pickPicture(source)) : null
  }

  /** Compresses a picked picture. If it can't be read or is still too large, shows an error. */
  static async prepare(picking: Promise<File | null>): Promise<File | null> {
    try {
      const picked = await picking
      const picture = picked && (await smallPicture(picked))
      if (!picture || picture.size <= MAX_SIZE) return picture
      KxToastWidget.showWarning('auth_accept_file')
    } catch (error) {
      reportError(error)
      KxToastWidget.showError(FAULTS[(error as Error).name] ?? 'wallet_not_readable_error')
    }
    return null
  }
}
