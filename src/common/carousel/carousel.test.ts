/*
 * Checks the arithmetic of the carousel without drawing it: which item a page shows, on either
 * side of the middle, and how the scale falls with distance.
 */
import { expect, test } from 'vitest'
import { ScaleAndFadeTransformer, TransformerPageController } from './transformer_page_controller'

test.each([
  { loop: true, count: 5, pages: [1e9 - 1, 1e9, 1e9 + 5, 1e9 - 6], items: [4, 0, 0, 4] },
  { loop: true, count: 0, pages: [1e9, 1e9 + 3], items: [0, 0] },
  { loop: false, count: 3, pages: [0, 2], items: [0, 2] },
])('the items of $count, looping $loop, on their pages', ({ loop, count, pages, items }) => {
  const controller = new TransformerPageController(2, count, loop)
  expect(controller.initialPage).toBe(loop ? 1e9 + 2 : 2)
  // With 5 items, page 1e9 - 6 gives -6 % 5 = -1, and adding 5 makes it item 4.
  expect(pages.map((page) => controller.getRenderIndexFromRealIndex(page))).toEqual(items)
})

test('a neighbour is smaller than the page in the centre', () => {
  const transformer = new ScaleAndFadeTransformer(0.8)
  // 0.88 gives 0.8 + 0.12 × 0.2 = 0.824 with either sign. From a distance of 1 on, the scale stays
  // at 0.8.
  expect([0, 0.88, -0.88, 1.7].map((distance) => transformer.transform(distance))).toEqual([
    1,
    expect.closeTo(0.824),
    expect.closeTo(0.824),
    0.8,
  ])
  expect(new ScaleAndFadeTransformer().transform(0.5)).toBe(1)
})
