/*
 * Checks which signs a typed or copied code loses and which it keeps.
 */
import { expect, test } from 'vitest'
import { codeLetters } from './code_letters'

test.each([
  ['  AB-12.cd ', 'AB12cd'],
  ['A B', 'A B'],
  ['\u200eＷＩＮ ٧\n', 'WIN 7'],
  ['WIN🎁7⭐ñ', 'WIN7ñ'],
])('of "%s" the code keeps "%s"', (typed, kept) => {
  expect(codeLetters(typed)).toBe(kept)
})
