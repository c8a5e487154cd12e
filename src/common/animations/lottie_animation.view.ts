/*
 * Runs the Lottie component in a real browser and checks the picture that it loads, its repeats
 * and its reaction to `playing` and to visibility.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { h, reactive } from 'vue'
import { firstScreenShows } from '@/kernel/first_screen'
import LottieAnimation from './lottie_animation.vue'
import { useMovement } from '../../../tests/movement'

useMovement()

test('an animation plays from one picture of all its frames, repeats after a pause, and can be stopped', async () => {
  firstScreenShows()
  const props = { source: 'assets/images/tabbar/casino.json', repeatAfter: 50, playing: true }
  const { container, rerender } = await render(LottieAnimation, {
    props: { ...props, style: 'height: 28px' },
  })
  const film = await vi.waitUntil(() => container.querySelector<HTMLImageElement>('.isLoaded'))
  // This animation has 24 square frames side by side, so the picture is 24 times as wide as it is
  // high.
  expect(film.naturalWidth).toBe(24 * film.naturalHeight)

  const canvas = new OffscreenCanvas(film.naturalWidth, film.naturalHeight).getContext('2d')!
  canvas.drawImage(film, 0, 0)
  const frame = (i: number) =>
    canvas.getImageData(i * film.naturalHeight, 0, film.naturalHeight, film.naturalHeight).data
  // An empty canvas reads as zeros only, so one other value proves that even the last frame was
  // drawn.
  expect(frame(23).some((value) => value)).toBe(true)
  expect(frame(8)).not.toEqual(frame(0))

  const [run] = film.getAnimations()
  // Jumps to the end of the run. Only the restart after the 50 ms pause makes it "running" again.
  run!.finish()
  await vi.waitFor(() => expect(run!.playState).toBe('running'))
  await rerender({ playing: false })
  expect(run!.playState).toBe('paused')
})

test('an animation that is hidden at first plays when it becomes visible', async () => {
  const state = reactive({ display: 'none' })
  const props = { source: 'assets/images/tabbar/casino.json', style: 'height: 30px' }
  const { container } = await render(() => h('div', { style: state }, h(LottieAnimation, props)))
  // Lets a frame pass while the parent is still hidden.
  await new Promise(requestAnimationFrame)
  state.display = 'block'
  await vi.waitUntil(() => container.querySelector('.isLoaded'))
})
