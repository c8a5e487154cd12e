import type { LottiePlayer } from 'lottie-web'
import { assetUrl } from '../pictures/asset_url'

const idle = () => new Promise<unknown>((done) => requestIdleCallback(done, { timeout: 2000 }))

/** Its types leave these out. */
type Player = LottiePlayer & { freeze(): void; unfreeze(): void }

let player: Promise<Player> | undefined
let loaded: Player | undefined

/** Fetched once the first page has been drawn and nothing else is left to do. */
export function loadPlayer() {
  player ??= idle()
    .then(() => import('lottie-web/build/player/lottie_light'))
    .then((module) => (loaded = module.default as Player))
    .catch((error: unknown) => {
      player = undefined
      throw error
    })
  return player
}

let rest: ReturnType<typeof setTimeout> | undefined
/** All animations hold still for a moment: while a page is flung, it needs every frame for itself. */
export function holdAnimations() {
  if (!loaded) return
  loaded.freeze()
  clearTimeout(rest)
  rest = setTimeout(() => loaded!.unfreeze(), 200)
}

const drawings = new Map<string, string>()

/** A fresh copy each time, since the player writes into it. */
export async function loadDrawing(key: string): Promise<object> {
  const address = assetUrl(key)
  if (!drawings.has(address)) drawings.set(address, await (await fetch(address)).text())
  return JSON.parse(drawings.get(address)!) as object
}
