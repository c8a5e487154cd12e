/*
 * Checks when a win shows two decimals or eight, and that text without a number becomes
 * 999,999.00.
 */
import { expect, test } from 'vitest'
import { payoutText } from './payout_text'

test.each([
  ['12.5', '12.50'],
  ['1234.5678', '1,234.57'],
  ['0.00012345', '0.00012345'],
  ['0.123456789', '0.12345679'],
  ['0.0015', '0.00150000'],
  ['0', '0.00'],
  ['nothing', '999,999.00'],
])('a win of %s shows as %s', (amount, text) => expect(payoutText(amount)).toBe(text))
