/*
 * Draws the animated pictures that chat messages name by id, and finds them by words. `gifOf`
 * looks up a scene, `film` has `frame` draw it as SVG at a row of moments, and `sharp` joins these
 * frames into one WebP. Finished and running films are shared through `films`.
 */
import { createRequire } from 'node:module'
import { Page } from '../core'
import { type Scene, SCENES } from './gif_scenes'

const FRAMES = 16

const frame = ({ ground: [light, dark], draw }: Scene, moment: number, size: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200" width="${size}" height="${size}" fill="none" stroke-linecap="round" stroke-linejoin="round">
<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient></defs>
<path d="M0 0h200v200H0Z" fill="url(#g)"/>${draw(moment)}</svg>`

const rasteriser = ((): (typeof import('sharp'))['default'] | null => {
  try {
    return createRequire(import.meta.url)('sharp')
  } catch {
    return null
  }
})()

async function film(scene: Scene, size: number) {
  // Without `sharp`, one frame as an SVG drawing has to do.
  if (!rasteriser) return new Page('image/svg+xml', frame(scene, 0.5, size))
  // Moments run from 0 to 15/16. Moment 1 is left out, because the loop goes on with moment 0. At
  // 75 ms a frame, a round takes 1.2 seconds.
  const frames = Array.from({ length: FRAMES }, (_, i) => Buffer.from(frame(scene, i / FRAMES, size)))
  const picture = rasteriser(frames, { join: { animated: true } })
  return new Page('image/webp', await picture.webp({ quality: 70, loop: 0, delay: 75 }).toBuffer())
}

const films = new Map<string, Promise<Page>>()

/** An animated picture; `null` for an unknown id. */
export function gifOf(id: string, size: number) {
  const scene = SCENES.find((one) => one.id === id)
  if (!scene) return null
  const key = `${id} ${size}`
  let found = films.get(key)
  // The promise is stored before the film is ready, so requests that come meanwhile wait for the
  // same rendering.
  if (!found) films.set(key, (found = film(scene, size)))
  return found
}

export const gifIds = SCENES.map(({ id }) => id)

/** Finds pictures that match any of the words. The best match comes first. */
export function findGifs(text: string) {
  const words = text.toLowerCase().match(/\p{L}+/gu) ?? []
  const fits = (scene: Scene) =>
    words.filter((word) => `${scene.title} ${scene.words}`.toLowerCase().includes(word)).length
  if (!words.length) return SCENES
  return SCENES.filter((scene) => fits(scene) > 0).sort((a, b) => fits(b) - fits(a))
}
