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
 * A drawing as phones get it, in pixels: a browser sets up a whole document for each drawing in SVG, 4 ms of its main
 * thread against 0.5, too long in a grid that is flung. Without the rasteriser the drawing itself has to do.
 */
export function picture(svg: string, width: number) {
  let page = drawn.get(svg)
  if (!page) drawn.set(svg, (page = draw(svg, width)))
  return page
}
