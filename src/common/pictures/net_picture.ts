import { type CSSProperties, shallowRef, watch } from 'vue'
import { onConnections } from '@/platform/connectivity'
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

/** What an `img` needs to show the picture at an address, from the device's copy where there is one. */
export function useNetPicture(address: () => string) {
  const image = shallowRef<HTMLImageElement | null>(null)
  const url = shallowRef('')
  const state = shallowRef<'loading' | 'shown' | 'failed'>('loading')

  function show(found: string | null) {
    url.value = found ?? ''
    if (!found) state.value = 'failed'
  }
  async function showWhenFound(search: Promise<string | null>) {
    const asked = address()
    const found = await search
    if (asked === address()) show(found)
  }
  function load() {
    state.value = 'shown'
    if (url.value === address()) pictureCache.keep(url.value)
  }
  function error() {
    if (url.value === address()) return void showWhenFound(pictureCache.copy(url.value))
    void pictureCache.drop(address())
    show(address())
  }

  function start() {
    state.value = 'loading'
    const found = address() && pictureCache.find(address())
    if (typeof found === 'string') return show(found)
    url.value = ''
    void showWhenFound(found)
  }

  watch(address, start, { immediate: true })
  // What failed without a line is asked for again when there is one.
  watch(state, (now, _, onCleanup) => {
    if (now === 'failed' && address()) onCleanup(onConnections(([first]) => first !== 'none' && start()))
  })
  // A picture still in memory is there at once: no placeholder may flash, and nothing needs to fade in.
  watch(
    [image, url],
    () => {
      if (state.value === 'loading' && image.value?.complete && image.value.naturalWidth) load()
    },
    { flush: 'post' },
  )

  return { image, url, state, load, error }
}
