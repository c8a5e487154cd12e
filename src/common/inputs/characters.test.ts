import { expect, test } from 'vitest'
import { atMost, countCharacters } from './characters'

test.each([
  ['abcd', 'abc', 'abc'],
  ['a😀b👨‍👩‍👧', '', 'a😀b'],
  ['xabc', 'abc', 'abc'],
  ['ab', 'abc', 'ab'],
])('of "%s" after "%s", %s stays within 3 characters', (next, before, left) => {
  expect(atMost(3)(next, before)).toBe(left)
  expect(countCharacters(left)).toBeLessThanOrEqual(3)
})
