/*
 * Resizes a real browser window and checks the width that the app takes.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { screen } from './screen'

const turnTo = async (width: number, height: number) => {
  await page.viewport(width, height)
  await vi.waitFor(() => expect([innerWidth, innerHeight]).toEqual([width, height]))
}
afterEach(() => turnTo(375, 812))

test('on larger screens the app is a column as wide as a phone, also while the player types', async () => {
  const widths = []
  for (const [width, height] of [
    [412, 915],
    // A phone in landscape, as in some games.
    [812, 375],
    [600, 960],
    [600, 500],
    [820, 1180],
    [841, 673],
  ] as const) {
    await turnTo(width, height)
    await vi.waitFor(() => expect(screen.height - screen.keyboard).toBe(height))
    expect(document.body.clientWidth).toBe(Math.round(screen.width))
    widths.push(Math.round(screen.width))
  }
  // 960 × 375 / 812 gives 443. At 600 × 500 the width is unchanged, so the lost height counts as
  // keyboard and 443 stays. Heights of 1180 and 673 give 545 and 311, limited to 450 and 360.
  expect(widths).toEqual([412, 812, 443, 443, 450, 360])
})
