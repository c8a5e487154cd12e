/*
 * Checks in a real browser that a notification cannot catch taps meant for the title bar while it
 * moves.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import Overlays from '@/kernel/overlays.vue'
import { KxShowSnackbar } from './kx_show_snackbar'

test('a card that slides in across the title bar takes no taps from it', async () => {
  await render(Overlays)
  KxShowSnackbar.showSnackbarMoreText('Login', 'Glad you’re back')
  const hits: boolean[] = []
  const card = () => document.querySelector('.snackbar-card .card')
  await expect.poll(card).toBeTruthy()
  // Probes one point of the title bar in every frame until the animation ends.
  while (card()!.getAnimations().length) {
    hits.push(card()!.contains(document.elementFromPoint(187, 28)))
    await new Promise(requestAnimationFrame)
  }
  // Without several samples, the next check would pass without proving anything.
  expect(hits.length).toBeGreaterThan(1)
  expect(hits).not.toContain(true)
  const { top, left } = card()!.getBoundingClientRect()
  expect(card()!.contains(document.elementFromPoint(left + 20, top + 10))).toBe(true)
})
