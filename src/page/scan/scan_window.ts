/** The width in pixels at which pictures are scanned: enough for a dense code, and fast enough on a cheap phone. */
const WIDTH = 480

let context: OffscreenCanvasRenderingContext2D | undefined

/** Returns the part of the camera's picture that is inside the frame; `null` until the camera has a picture. */
export function pictureWithin(frame: Element, video: HTMLVideoElement): ImageData | null {
  const { videoWidth, videoHeight } = video
  if (!videoWidth) return null
  const around = video.getBoundingClientRect()
  const inside = frame.getBoundingClientRect()
  // The picture fills the `<video>` element, so some of it is cut off at the edges.
  const scale = Math.max(around.width / videoWidth, around.height / videoHeight)
  const left = (inside.left - around.left - (around.width - videoWidth * scale) / 2) / scale
  const top = (inside.top - around.top - (around.height - videoHeight * scale) / 2) / scale
  const height = Math.round((WIDTH * inside.height) / inside.width)

  context ??= new OffscreenCanvas(WIDTH, height).getContext('2d', { willReadFrequently: true })!
  context.canvas.height = height
  context.drawImage(video, left, top, inside.width / scale, inside.height / scale, 0, 0, WIDTH, height)
  return context.getImageData(0, 0, WIDTH, height)
}
