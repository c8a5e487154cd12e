/*
 * Checks how amount filters clean typed and pasted numbers, and how account numbers lose their
 * blanks.
 */
import { expect, test } from 'vitest'
import { cryptoAmount, wholeAmount, withoutBlanks } from './form_filters'

// The columns are new text, text before, whole amount and crypto amount. "15.00" after "1500" is
// one typed point, so the whole amount stays 1500 and doesn't become 15.
test.each([
  // typed letter by letter
  ['12.', '12', '12', '12.'],
  ['15.00', '1500', '1500', '15.00'],
  ['.', '', '', ''],
  ['0,', '0', '0', '0.'],
  ['12a', '12', '12', '12'],
  // pasted
  ['1.123456789', '', '1', '1.12345678'],
  ['₱ 1,234.50', '', '1234', '1234.50'],
  ['1.234,50', '', '1234', '1234.50'],
  ['12,345,678', '', '12345678', '12345678'],
  ['1.500', '', '1500', '1.500'],
  ['0,125', '', '0', '0.125'],
  ['١٢٣', '', '123', '123'],
  ['-5', '', '5', '5'],
])('"%s" after "%s" is %s in a fiat field and %s in a crypto field', (next, before, fiat, crypto) => {
  expect([wholeAmount(next, before), cryptoAmount(next, before)]).toEqual([fiat, crypto])
})

test('a second point is refused', () => {
  expect(cryptoAmount('1.5.', '1.5')).toBe('1.5')
})

test('account numbers lose the blanks that they were copied with', () => {
  expect(withoutBlanks(' GB29 NWBK\u00a06016\n', '')).toBe('GB29NWBK6016')
})
