import type { LottiePlayer } from 'lottie-web'
import { watch } from 'vue'
import { afterFirstScreen } from '@/kernel/first_screen'
import { download } from '@/platform/files'
import { scrolling } from '../lists/scrolling'
import { assetUrl } from '../pictures/asset_url'

const idle = () => new Promise<unknown>((done) => requestIdleCallback(done, { timeout: 2000 }))

/** Its types leave these out. */
type Player = LottiePlayer & { freeze(): void; unfreeze(): void }

let player: Promise<Player> | undefined

/** Fetched once the first screen shows its pictures and nothing else is left to do. */
export function loadPlayer() {
  player ??= afterFirstScreen()
    .then(idle)
    .then(() => import('lottie-web/build/player/lottie_light_canvas'))
    .then((module) => module.default as Player)
    .then((player) => {
      watch(scrolling, (holds) => (holds ? player.freeze() : player.unfreeze()))
      return player
    })
    .catch((error: unknown) => {
      player = undefined
      throw error
    })
  return player
}

const drawings = new Map<string, string>()

/** A fresh copy each time, since the player writes into it. */
export async function loadDrawing(key: string): Promise<object> {
  const address = assetUrl(key)
  if (!drawings.has(address)) drawings.set(address, await (await download(address)).text())
  return JSON.parse(drawings.get(address)!) as object
}
