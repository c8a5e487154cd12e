import { isNative } from '@/platform/native'
import { assetUrl } from '../pictures/asset_url'

const NEEDED = [
  'assets/common/toast_success.svg',
  'assets/common/toast_error.svg',
  'assets/common/toast_warning.svg',
  'assets/common/toast_prompt.svg',
  'assets/common/common_empty.png',
  'assets/common/net_error_icon.svg',
  'assets/common/ner_error_radar.svg',
  'assets/common/arrow_back.svg',
]
const held: HTMLImageElement[] = []

/** Loads built-in pictures that are needed when the phone is offline, and keeps them in memory. */
export function keepOfflinePictures(keys = NEEDED) {
  if (isNative) return
  for (const key of keys) {
    const image = new Image()
    image.src = assetUrl(key)
    held.push(image)
  }
}
