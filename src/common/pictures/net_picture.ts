import { type CSSProperties, getCurrentScope, onScopeDispose, shallowRef, useTemplateRef, watch } from 'vue'
import { onServer } from '@/platform/address'
import { loadPicture } from './kx_image_cache'
import { retryLater } from './load_again'
import { pictureCache } from './picture_cache'

/** Lengths are in pixels. `w(…)` converts a length of the design, which is made for a 375 × 812 screen. */
export interface PictureSize {
  width?: number
  height?: number
  fit?: CSSProperties['objectFit']
}

const px = (length?: number) => (length ? `${length}px` : undefined)
export const sizeStyle = ({ width, height, fit = 'contain' }: PictureSize): CSSProperties => ({
  width: px(width),
  height: px(height),
  objectFit: fit,
})

/**
 * Finds the address from which to show a picture: that of its copy on the device, or `source` if there is no copy.
 * Pass `load` and `error` to the `img` as event handlers. If the picture fails, it is loaded again later.
 */
export function usePictureUrl(source: () => string) {
  const address = () => onServer(source())
  const url = shallowRef('')
  const state = shallowRef<'loading' | 'shown' | 'failed'>('loading')

  const view = getCurrentScope()
  let stopRetrying: (() => void) | undefined
  function setState(now: typeof state.value) {
    stopRetrying?.()
    stopRetrying = undefined
    state.value = now
    if (now === 'failed' && address() && view?.active) stopRetrying = retryLater(showLate)
  }
  onScopeDispose(() => stopRetrying?.())

  /** Loads a failed picture in the background, so that its placeholder stays until the picture is ready. */
  async function showLate() {
    const asked = address()
    const isThere = await loadPicture(await pictureCache.find(asked))
    if (isThere && asked === address() && state.value === 'failed') start()
    return isThere
  }

  function show(found: string | null) {
    url.value = found ?? ''
    if (!found) setState('failed')
  }
  async function showWhenFound(search: Promise<string | null>) {
    const asked = address()
    const found = await search
    if (asked === address()) show(found)
  }
  function load() {
    setState('shown')
    if (url.value === address()) pictureCache.keep(url.value)
  }
  function error() {
    if (url.value === address()) {
      // Shows nothing while the stored copy is looked for: browsers would show the icon for a broken picture.
      url.value = ''
      return void showWhenFound(pictureCache.copy(address()))
    }
    void pictureCache.drop(address())
    show(address())
  }

  function start() {
    setState('loading')
    const found = address() && pictureCache.find(address())
    if (typeof found === 'string') return show(found)
    url.value = ''
    void showWhenFound(found)
  }
  watch(address, start, { immediate: true })

  return { url, state, load, error }
}

/** Like `usePictureUrl()`, for an `img` with `ref="image"`. A picture that is still in memory shows at once. */
export function useNetPicture(address: () => string) {
  const image = useTemplateRef<HTMLImageElement>('image')
  const picture = usePictureUrl(address)
  const { url, state, load } = picture
  // If the browser already has the picture, shows it without a placeholder and without fading in.
  watch(
    [image, url],
    () => {
      if (state.value === 'loading' && image.value?.complete && image.value.naturalWidth) load()
    },
    { flush: 'post' },
  )
  return picture
}
