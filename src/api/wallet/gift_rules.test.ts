import { expect, test } from 'vitest'
import { brokenLimit, limitsOf, nameProblem, tidyAmount } from './gift_rules'

test.each([
  ['1.50', '1.5'],
  ['2.', '2.0'],
  ['.5', '0.5'],
  ['007', '7'],
  ['0.0000005', '0.0000005'],
  ['123456789012345678.12345678', '123456789012345678.12345678'],
  ['', ''],
])('"%s" becomes "%s" when the field is left', (typed, left) => {
  expect(tidyAmount(typed)).toBe(left)
})

test('limits are those of the currency, or none; an amount may reach them', () => {
  const list = [{ currency: 'PHP', minMoney: '10', maxMoney: '100' }]
  const broken = (currency: string) =>
    ['9.99', '10', '100', '100.01'].map((amount) => brokenLimit(amount, limitsOf(currency, list)))
  expect(broken('php')).toEqual(['min', null, null, 'max'])
  expect(broken('USDT')).toEqual([null, null, null, null])
  expect(limitsOf('PHP', null)).toEqual({ min: null, max: null })
})

test('names have 3 to 14 characters', () => {
  expect([2, 3, 14, 15].map((length) => nameProblem('é'.repeat(length)))).toEqual([
    'auth_user_name_error1',
    null,
    null,
    'auth_user_name_error2',
  ])
})
