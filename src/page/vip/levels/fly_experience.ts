import { overlays } from '@/kernel/overlays'
import { isRightToLeft } from '@/translation/message'

const FLIGHT = 500

/** Lets a dot fly from a badge to the end of the filled part of a progress bar. */
export async function flyExperience(badge: DOMRect, bar: HTMLProgressElement) {
  const { left } = document.body.getBoundingClientRect()
  const track = bar.getBoundingClientRect()
  const filled = isRightToLeft() ? 1 - bar.value : bar.value
  const dot = overlays.show(() => import('./vip_exp_animation_widget.vue'), {
    start: { x: badge.x + badge.width / 2 - left, y: badge.y + badge.height / 2 },
    end: { x: track.x + track.width * filled - left, y: track.y + track.height / 2 },
    duration: FLIGHT,
  })
  await new Promise((done) => setTimeout(done, FLIGHT))
  dot.close()
}
