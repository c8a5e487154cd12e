/*
 * Checks the reels in three steps: what a line pays, whether the chances solved for a house edge
 * really give that edge, and whether played rounds follow those chances.
 */
import { expect, test } from 'vitest'
import { chancesFor, linePay, spin } from './reels'

// Symbol 0 stands for any other, so 6, 0, 0 pays as three sixes. Only three zeros earn the 200 of
// symbol 0 itself.
test.each([
  [[3, 3, 3], 15],
  [[0, 3, 3], 15],
  [[6, 0, 0], 4],
  [[0, 0, 0], 200],
  [[3, 3, 2], 0],
  [[0, 1, 2], 0],
])('%j on a line pays %i', (symbols, pay) => {
  expect(linePay(symbols)).toBe(pay)
})

test.each([0.5, 2, 6.9])('a game with a house edge of %d %% keeps exactly that', (edge) => {
  const chances = chancesFor(edge)
  let back = 0
  // Adds up all 343 possible lines, each weighted by its chance, so no luck is involved.
  for (const [a, first] of chances.entries())
    for (const [b, second] of chances.entries())
      for (const [c, third] of chances.entries()) back += first * second * third * linePay([a, b, c])
  expect(back).toBeCloseTo(1 - edge / 100, 9)
  expect(chances.reduce((sum, chance) => sum + chance)).toBeCloseTo(1, 12)
})

test('each symbol falls as often as its chance says', () => {
  const chances = chancesFor(3)
  const falls = chances.map(() => 0)
  const rounds = 5000
  for (let i = 0; i < rounds; i++) for (const symbol of spin(3).reels.flat()) falls[symbol]!++
  // Allows six standard deviations, so that the test doesn't fail by chance.
  for (const [symbol, chance] of chances.entries())
    expect(Math.abs(falls[symbol]! / (rounds * 9) - chance)).toBeLessThan(
      6 * Math.sqrt((chance * (1 - chance)) / (rounds * 9)),
    )
})
