/*
 * Overrides single fields of a standing that blocks nothing and checks which message `blockOf`
 * picks. Several rows meet more than one condition, so they also pin the order of `BLOCKS`.
 */
import { expect, test } from 'vitest'
import { blockOf, type Standing } from './blocks'

const open: Standing = {
  currency: 'PHP',
  balance: '100',
  minimum: '10',
  remainBalance: '0',
  exchangeNeedWater: '0.00',
  leftToday: 3,
  remainingWithdrawalsNumber: 2,
}

// With balance 10, minimum 10 and reserve 1, the minimum itself is met, but 10 − 10 leaves less
// than 1, so the last block applies.
test.each<[Partial<Standing>, RegExp | null]>([
  [{}, null],
  [{ balance: '10' }, null],
  [{ exchangeNeedWater: '1234.567', leftToday: 0 }, /betting amount: \u2066₱1234\.56\u2069,/],
  [{ exchangeNeedWater: '0.00012', currency: 'BTC' }, /0\.00012\u2069,/],
  [{ leftToday: 0, balance: '1' }, /withdrawals on the day/],
  [{ remainingWithdrawalsNumber: 0 }, /unfinished orders/],
  [{ balance: '5', remainBalance: '20' }, /minimum withdrawal amount: \u2066₱10\.0\u2069$/],
  [{ balance: '', minimum: '', remainBalance: '0.5' }, /reserve amount: 0\.5$/],
  [{ balance: '10', remainBalance: '1' }, /reserve amount: \u2066₱1\.00\u2069$/],
])('%o is told as %s', (standing, text) => {
  const block = blockOf({ ...open, ...standing })
  if (text) expect(block).toMatch(text)
  else expect(block).toBeNull()
})
