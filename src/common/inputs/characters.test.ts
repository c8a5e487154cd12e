/*
 * Checks that a text over the limit loses the end of what was just inserted, not the text around
 * it: "axyzb" with "xyz" inserted becomes "axb".
 */
import { expect, test } from 'vitest'
import { atMost, countCharacters } from './characters'

test.each([
  ['abcd', 'abc', 'd', 'abc'],
  ['xabc', 'abc', 'x', 'abc'],
  ['a😀b👨‍👩‍👧', '', 'a😀b👨‍👩‍👧', 'a😀b'],
  ['xyzuvw', 'abc', 'xyzuvw', 'xyz'],
  ['axyzb', 'ab', 'xyz', 'axb'],
  ['ab', 'abc', '', 'ab'],
  [`a${'\u0301'.repeat(9)}`, '', `a${'\u0301'.repeat(9)}`, `a${'\u0301'.repeat(8)}`],
])('of "%s" after "%s", %s having come, %s stays within 3 characters', (next, before, text, left) => {
  expect(atMost(3)(next, before, { text, isTyped: false, at: next.indexOf(text) })).toBe(left)
  expect(countCharacters(left)).toBeLessThanOrEqual(3)
})
