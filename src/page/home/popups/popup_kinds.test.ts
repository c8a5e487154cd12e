/*
 * Feeds weights of site pop-ups and ads to `inShowingOrder()` and compares the resulting order.
 */
import { expect, test } from 'vitest'
import { HomePopupBean } from '@/api/home/home_popup_bean'
import { inShowingOrder } from './popup_kinds'

const SITE = 3
const AD = 5
const popups = (type: number, weights: (number | null)[]) =>
  weights.map((sort) => new HomePopupBean({ type, sort }))

// In the second row the best ad weighs 7, so both ads go between 10 and 4, even the one with 1.
// `null` counts as 0.
test.each([
  { others: [5], ads: [3, 9], order: [9, 3, 5] },
  { others: [4, 10, 2], ads: [7, 1], order: [10, 7, 1, 4, 2] },
  { others: [10, 8], ads: [5], order: [10, 8, 5] },
  { others: [null, 2], ads: [], order: [2, null] },
  { others: [], ads: [null, 1], order: [1, null] },
])('ads of $ads stand together among $others', ({ others, ads, order }) => {
  const sorted = inShowingOrder([...popups(SITE, others), ...popups(AD, ads)])
  expect(sorted.map(({ sort }) => sort)).toEqual(order)
})
