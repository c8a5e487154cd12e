/*
 * Checks two footer texts with tables of cases: the signed amount of a bet from `amountOf`, and
 * the line from `exchangeLine`, which reads a real WalletController filled with two currency
 * ratios.
 */
import { afterEach, expect, test } from 'vitest'
import { CurrencyRatioBean } from '@/api/wallet/wallet_info_bean'
import { locator } from '@/kernel/locator'
import { WalletController } from '@/page/wallet/wallet_controller'
import { session } from '@/session/session'
import { amountOf } from './bet_amount'
import { exchangeLine } from './exchange_line'

afterEach(() => locator.clear())

// A lost bet shows `totalWinLoss` alone, so -2.5 on a stake of 5 gives -$2.50. Missing amounts
// count as zero.
test.each([
  // The amount of a won bet includes its stake.
  ['USD', '1.02', '0.1', '4.35', true, '$4.45'],
  ['USD', '1', '1250', '0.0', true, '$1,250.00'],
  ['BTC', '2.5', '0.0001', '0.00015', true, '0.00025'],
  ['USD', '0.4', '5', '-2.5', false, '-$2.50'],
  ['PHP', null, '5', '-5', false, '-₱5.00'],
  ['', '0', null, null, false, '-0.00'],
])('a bet in %s at %s on %s with %s', (currency, multiple, betMoney, totalWinLoss, isWon, text) => {
  expect(amountOf({ currency, multiple, betMoney, totalWinLoss })).toEqual({ isWon, text })
})

// Decimals past the eighth are cut, not rounded: 0.123456789 ends in 678, not 679.
test.each([
  ['65000.5', '1BTC = $ 65000.50'],
  ['3', '1BTC = $ 3.00'],
  ['0.29', '1BTC = $ 0.29'],
  ['0.123456789', '1BTC = $ 0.12345678'],
  ['0.100000009', '1BTC = $ 0.10'],
  ['0.00000012', '1BTC = $ 0.00000012'],
  [null, null],
])('a rate of %s', (value, line) => {
  const wallet = locator.put('WalletController', () => new WalletController())
  Object.assign(session.site, { areaCurrency: null, currency: 'usd' })
  // With USD at 1, the BTC value is itself the expected rate.
  wallet.rates.state.currencyRatioList = [
    new CurrencyRatioBean({ currency: 'BTC', value }),
    new CurrencyRatioBean({ currency: 'USD', value: '1' }),
  ]
  expect(exchangeLine()).toBe(line)
})
