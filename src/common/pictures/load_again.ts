import { onConnections } from '@/platform/connectivity'

/** For plain images, `@error="loadAgain"`: what failed without a line is asked for again when there is one. */
export function loadAgain({ target }: Event) {
  const image = target as HTMLImageElement
  const { src } = image
  const stop = onConnections(([first]) => {
    if (first === 'none') return
    stop()
    if (image.isConnected && image.src === src) image.src = src
  })
}
