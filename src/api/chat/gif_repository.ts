import { integer, list, of, type Reader, record, text } from '@/kernel/record'
import { readJson } from '@/kernel/json'
import { download } from '@/platform/files'
import { settings } from '@/platform/settings'

const PAGE = 24

/** Reads a width or height, which the service sends as text. */
const length: Reader<number | null> = (json, key) => integer(Number(json ?? 0), key)

class GifPicture extends record({ webp: text, url: text, width: length, height: length }) {}
class GifPictures extends record({ fixed_width: of(GifPicture) }) {}

/** A GIF that the search has found. */
export class GifBean extends record({ id: text, title: text, images: of(GifPictures) }) {
  /** A small version, for the grid in which the player picks a GIF. */
  get preview() {
    const { webp, url, width, height } = this.images?.fixed_width ?? {}
    return { address: webp ?? url ?? '', width: width || 1, height: height || 1 }
  }
}

/** Searches a GIF service. It doesn't belong to the operator, so it gets none of the app's headers and cookies. */
export class GifRepository {
  /** Finds popular GIFs if `words` is empty. */
  static async search(words: string, offset = 0, signal?: AbortSignal) {
    const query = new URLSearchParams({
      api_key: settings.gifKey,
      ...(words && { q: words }),
      limit: String(PAGE),
      offset: String(offset),
      rating: 'g',
      lang: 'en',
    })
    const address = `${settings.gifService}/v1/gifs/${words ? 'search' : 'trending'}?${query}`
    const answer = readJson(await (await download(address, { signal })).text()) as { data: unknown }
    return list(of(GifBean))(answer.data, 'data') ?? []
  }
}
