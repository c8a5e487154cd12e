import type { Page } from 'playwright'

/** Waits for the captcha and solves it, by dragging its piece into the gap. */
export async function solveCaptcha(page: Page) {
  await page.locator('.safe-verify:not(:has([aria-busy]))').waitFor()
  const gap = (await (await page.request.get('/operator/captcha')).json()).data / 303
  const slider = page.getByRole('slider')
  const { x, y, width, height } = (await slider.boundingBox())!
  const thumb = height / 2
  await slider.hover({ position: { x: thumb, y: thumb } })
  await page.mouse.down()
  await page.mouse.move(x + thumb + gap * (width - height), y + thumb, { steps: 8 })
  await page.mouse.up()
}
