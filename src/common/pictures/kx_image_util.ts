import { logger, LogLevel } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { dataUrl, download } from '@/platform/files'
import { addToGallery, mayAddPictures } from '@/platform/gallery'
import { KxToastWidget } from '../toasts/kx_toast_widget'
import { assetUrl } from './asset_url'

const FAILED = 'Failed to save Image!'

/** Downloads a picture as a data URL; `false` if that fails. */
const pictureOf = (address: string) => download(address).then(dataUrl, () => false as const)

/** Saves the picture that `take` returns to the phone's gallery, and tells the player whether that worked. */
async function save(name: string, take: () => Blob | Promise<Blob>): Promise<boolean> {
  if (!(await mayAddPictures())) {
    navigator.sheet(() => import('./photo_permission_sheet.vue'))
    return false
  }
  try {
    const saved = await addToGallery(await take(), `${name}_${Date.now()}`)
    if (saved) KxToastWidget.showSuccess('Image saved to your phone!')
    else KxToastWidget.showError(FAILED)
    return saved
  } catch (error) {
    logger.log(LogLevel.w, `A picture was not saved: ${String(error)}`)
    KxToastWidget.showWarning(FAILED)
    return false
  }
}

export class KxImageUtil {
  /** Reads the bytes of an asset. If a downloaded update has replaced the asset, reads the new copy. */
  static async loadAssetsLocalData(key: string): Promise<Uint8Array<ArrayBuffer>> {
    return new Uint8Array(await (await download(assetUrl(key))).arrayBuffer())
  }

  /** Saves an element of the page as a picture, at three times its size. */
  static savePhotosByKey = (element: HTMLElement | null) =>
    save('qrcode', async () => {
      if (!element?.isConnected) throw new Error('There is nothing to save')
      const { domToBlob } = await import('modern-screenshot')
      return domToBlob(element, { scale: 3, font: false, fetchFn: pictureOf })
    })

  static savePhotosByBase64 = (text: string) =>
    save(
      'base64',
      () => new Blob([Uint8Array.from(atob(text), (byte) => byte.charCodeAt(0))], { type: 'image/png' }),
    )
}
