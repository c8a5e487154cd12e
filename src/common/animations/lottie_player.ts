/*
 * Turns a Lottie animation into one wide picture, so that playing it needs no Lottie player.
 * `filmOf` keeps one promise per source and size, and `draw` does the work behind it: it waits for
 * the first screen, loads player and drawing, then copies frame after frame from a small canvas to
 * the wide one.
 */
import type { AnimationItem } from 'lottie-web'
import { afterFirstScreen } from '@/kernel/first_screen'
import { download } from '@/platform/files'
import { assetUrl } from '../pictures/asset_url'

/** A picture with all frames of an animation side by side. */
export interface Film {
  url: string
  frames: number
  /** How long the animation runs, in milliseconds. */
  duration: number
}

/**
 * Resolves when the browser has nothing else to do, but after about 2 seconds even if it stays
 * busy.
 */
const idle = () => new Promise<unknown>((done) => requestIdleCallback(done, { timeout: 2000 }))

async function draw(source: string, size: number): Promise<Film> {
  await afterFirstScreen()
  await idle()
  const [{ default: player }, drawing] = await Promise.all([
    import('lottie-web/build/player/lottie_light_canvas'),
    download(assetUrl(source)).then((file) => file.text()),
  ])
  const frame = Object.assign(document.createElement('canvas'), { width: size, height: size })
  const animation: AnimationItem = player.loadAnimation({
    renderer: 'canvas',
    rendererSettings: { context: frame.getContext('2d')!, clearCanvas: true },
    autoplay: false,
    animationData: JSON.parse(drawing),
  } as unknown as Parameters<typeof player.loadAnimation>[0])
  try {
    const frames = animation.totalFrames
    const film = Object.assign(document.createElement('canvas'), { width: size * frames, height: size })
    for (let i = 0; i < frames; i++) {
      // Waiting before each frame splits the work, so a long animation doesn't block the page in
      // one go.
      await idle()
      // `true` makes `i` a frame number instead of a time.
      animation.goToAndStop(i, true)
      film.getContext('2d')!.drawImage(frame, i * size, 0)
    }
    const picture = await new Promise<Blob | null>((done) => film.toBlob(done))
    if (!picture) throw new Error(`${source} can't be drawn`)
    return { url: URL.createObjectURL(picture), frames, duration: 1000 * animation.getDuration() }
  } finally {
    // Also runs if drawing fails, so the player never keeps a half-used animation.
    animation.destroy()
  }
}

const films = new Map<string, Promise<Film>>()

/** Draws the animation with this asset key, once for each size. A frame is `size` device pixels wide and high. */
export function filmOf(source: string, size: number) {
  const key = `${source} ${size}`
  let film = films.get(key)
  if (!film) films.set(key, (film = draw(source, size)))
  // Forgets a failed film so that the next call tries again. Callers of this one still get the
  // error.
  film.catch(() => films.delete(key))
  return film
}
