import { onceConnected } from '@/platform/connectivity'

/**
 * What failed without a line is asked for again when there is one. Until then its place stays empty, where a browser
 * would draw a torn picture.
 */
function waitForLine(image: HTMLImageElement) {
  const { src, style } = image
  style.visibility = 'hidden'
  image.addEventListener('load', () => (style.visibility = ''), { once: true })
  onceConnected(() => {
    if (image.isConnected && image.src === src) image.src = src
  })
}

/** It is built in, and lies where the app does. */
export const isOwn = (address: string) => address.startsWith(`${location.origin}/assets/`)

/** For plain images that may come from elsewhere, `@error="loadAgain"`. */
export function loadAgain({ target }: Event) {
  const image = target as HTMLImageElement
  if (!isOwn(image.src)) waitForLine(image)
}

/** Does so for all of the built-in pictures, which a browser fetches as they are needed. */
export function followOwnPictures() {
  const failed = ({ target }: Event) => {
    if (target instanceof HTMLImageElement && isOwn(target.src)) waitForLine(target)
  }
  // These events don't bubble.
  document.addEventListener('error', failed, true)
}
