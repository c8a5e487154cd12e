import { createRequire } from 'node:module'
import { Page } from '../core'

interface Image {
  resize(width: number): Image
  webp(options: { quality: number }): Image
  toBuffer(): Promise<Uint8Array>
}

const rasteriser = ((): ((svg: Uint8Array) => Image) | null => {
  try {
    return createRequire(import.meta.url)('sharp')
  } catch {
    return null
  }
})()

const drawn = new Map<string, Promise<Page>>()

async function draw(svg: string, width: number) {
  if (!rasteriser) return new Page('image/svg+xml', svg)
  const image = rasteriser(Buffer.from(svg)).resize(width).webp({ quality: 82 })
  return new Page('image/webp', await image.toBuffer())
}

/**
 * Turns an SVG drawing into a picture of pixels. Browsers need 4 ms to show a drawing but 0.5 ms for a picture, which
 * counts in a long list of games. If `sharp` isn't installed, the drawing is sent.
 */
export function picture(svg: string, width: number) {
  let page = drawn.get(svg)
  if (!page) drawn.set(svg, (page = draw(svg, width)))
  return page
}
