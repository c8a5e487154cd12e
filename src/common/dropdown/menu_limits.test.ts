/*
 * Checks the arithmetic of `getMenuLimits()` with plain numbers, without a browser. Each case of
 * the table overrides parts of `SPACE`.
 */
import { expect, test } from 'vitest'
import { getMenuLimits } from './menu_limits'

const SPACE = { below: 100, top: 24, bottom: 784, maxHeight: 350 }

// For the seventh of ten rows, the middle is at 8 + 300 + 25 = 333, and 333 - 350 / 2 gives 158.
// For the last row, 308 is cut to 516 - 350 = 166.
test.each([
  ['all fit, whichever is selected', 3, 2, {}, { top: 100, height: 166, scrollOffset: 0 }],
  ['the seventh of ten comes to the middle', 10, 6, {}, { top: 100, height: 350, scrollOffset: 158 }],
  ['the third is too near to the beginning', 10, 2, {}, { top: 100, height: 350, scrollOffset: 0 }],
  ['the last is too near to the end', 10, 9, {}, { top: 100, height: 350, scrollOffset: 166 }],
  ['near the bottom it covers its button', 10, 0, { below: 700 }, { top: 434, height: 350, scrollOffset: 0 }],
  ['a button under the status bar', 3, 0, { below: 10 }, { top: 24, height: 166, scrollOffset: 0 }],
])('%s', (_, items, selected, space, limits) => {
  expect(getMenuLimits(Array(items).fill(50), selected, { ...SPACE, ...space })).toEqual(limits)
})

test('rows with longer texts are higher', () => {
  // The selected row's middle is at 8 + 190 + 45 = 243; less 175, this is 68.
  const heights = [50, 90, 50, 90, 50, 90, 50]
  expect(getMenuLimits(heights, 3, SPACE)).toEqual({ top: 100, height: 350, scrollOffset: 68 })
})
