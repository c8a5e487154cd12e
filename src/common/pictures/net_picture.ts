import { type CSSProperties, getCurrentScope, onScopeDispose, shallowRef, useTemplateRef, watch } from 'vue'
import { onServer } from '@/platform/address'
import { loads } from './kx_image_cache'
import { askAgain } from './load_again'
import { pictureCache } from './picture_cache'

/** Lengths as the screen has them: scale those of the design with `w(…)`. */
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

/** The address to show the picture at `address` from, for places that need not know when it is there. */
export function usePictureUrl(source: () => string) {
  const address = () => onServer(source())
  const url = shallowRef('')
  const state = shallowRef<'loading' | 'shown' | 'failed'>('loading')

  const view = getCurrentScope()
  let stopAsking: (() => void) | undefined
  function become(now: typeof state.value) {
    stopAsking?.()
    stopAsking = undefined
    state.value = now
    if (now === 'failed' && address() && view?.active) stopAsking = askAgain(showLate)
  }
  onScopeDispose(() => stopAsking?.())

  /** What stands in for the picture stays until it is there. */
  async function showLate() {
    const asked = address()
    const isThere = await loads(await pictureCache.find(asked))
    if (isThere && asked === address() && state.value === 'failed') start()
    return isThere
  }

  function show(found: string | null) {
    url.value = found ?? ''
    if (!found) become('failed')
  }
  async function showWhenFound(search: Promise<string | null>) {
    const asked = address()
    const found = await search
    if (asked === address()) show(found)
  }
  function load() {
    become('shown')
    if (url.value === address()) pictureCache.keep(url.value)
  }
  function error() {
    if (url.value === address()) {
      // A browser would draw a torn one for as long as that takes.
      url.value = ''
      return void showWhenFound(pictureCache.copy(address()))
    }
    void pictureCache.drop(address())
    show(address())
  }

  function start() {
    become('loading')
    const found = address() && pictureCache.find(address())
    if (typeof found === 'string') return show(found)
    url.value = ''
    void showWhenFound(found)
  }
  watch(address, start, { immediate: true })

  return { url, state, load, error }
}

/** What an `img` with `ref="image"` needs to show the picture at an address, from the device's copy where there is one. */
export function useNetPicture(address: () => string) {
  const image = useTemplateRef<HTMLImageElement>('image')
  const picture = usePictureUrl(address)
  const { url, state, load } = picture
  // A picture still in memory is there at once: no placeholder may flash, and nothing needs to fade in.
  watch(
    [image, url],
    () => {
      if (state.value === 'loading' && image.value?.complete && image.value.naturalWidth) load()
    },
    { flush: 'post' },
  )
  return picture
}
