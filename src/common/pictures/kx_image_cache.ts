import { onServer } from '@/platform/address'
import { pictureCache } from './picture_cache'

/** Loads and decodes a picture. Returns whether that worked. */
export const loadPicture = async (url: string) => {
  const image = new Image()
  image.src = url
  return image.decode().then(
    () => true,
    () => false,
  )
}

export class KxImageCache {
  /** Loads a picture before it is shown. Returns whether that worked. */
  static async preCacheImageAsyncWithUrl(source: string): Promise<boolean> {
    if (!source) return false
    const address = onServer(source)
    const found = await pictureCache.find(address)
    if (await loadPicture(found)) {
      if (found === address) pictureCache.keep(address)
      return true
    }
    const copy = found === address && (await pictureCache.copy(address))
    return copy ? loadPicture(copy) : false
  }
}
