/*
 * Checks the limits for gifts of money and the length of names with values on both sides of each
 * boundary.
 */
import { expect, test } from 'vitest'
import { brokenLimit, limitsOf, nameProblem, receiverName } from './gift_rules'

test('limits are those of the currency, or none; an amount may reach them', () => {
  const list = [{ currency: 'PHP', minMoney: '10', maxMoney: '100' }]
  const broken = (currency: string) =>
    ['9.99', '10', '100', '100.01'].map((amount) => brokenLimit(amount, limitsOf(currency, list)))
  expect(broken('php')).toEqual(['min', null, null, 'max'])
  expect(broken('USDT')).toEqual([null, null, null, null])
  expect(limitsOf('PHP', null)).toEqual({ min: null, max: null })
})

test('names have 3 to 14 characters, and are taken from a chat with their sign', () => {
  // U+200F is an invisible mark that must go with the blanks. They go first, because the pattern
  // `^@` matches just at the start.
  expect(receiverName(' @Benjo\u200f ')).toBe('Benjo')
  expect([2, 3, 14, 15].map((length) => nameProblem('é'.repeat(length)))).toEqual([
    'auth_user_name_error1',
    null,
    null,
    'auth_user_name_error2',
  ])
})
