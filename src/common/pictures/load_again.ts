import { onceConnected } from '@/platform/connectivity'

/**
 * For plain images, `@error="loadAgain"`: what failed without a line is asked for again when there is one. Until then
 * its place stays empty, where a browser would draw a torn picture.
 */
export function loadAgain({ target }: Event) {
  const image = target as HTMLImageElement
  const { src, style } = image
  style.visibility = 'hidden'
  image.addEventListener('load', () => (style.visibility = ''), { once: true })
  onceConnected(() => {
    if (image.isConnected && image.src === src) image.src = src
  })
}

/** Does so for all of the built-in pictures, which a browser fetches as they are needed. */
export function followOwnPictures() {
  const own = `${location.origin}/assets/`
  const failed = (event: Event) => {
    if (event.target instanceof HTMLImageElement && event.target.src.startsWith(own)) loadAgain(event)
  }
  // These events don't bubble.
  document.addEventListener('error', failed, true)
}
