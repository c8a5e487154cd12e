import { onceConnected } from '@/platform/connectivity'

/** For plain images, `@error="loadAgain"`: what failed without a line is asked for again when there is one. */
export function loadAgain({ target }: Event) {
  const image = target as HTMLImageElement
  const { src } = image
  onceConnected(() => {
    if (image.isConnected && image.src === src) image.src = src
  })
}
