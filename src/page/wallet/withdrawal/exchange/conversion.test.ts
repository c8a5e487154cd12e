/*
 * Checks the conversion functions in both directions with a fake exchange, so that fees, rounding
 * and missing rates can be followed by hand. The later tests cover the getters of `transferOf`,
 * which must follow changing rates and balances, and the choice between several fees.
 */
import { expect, test } from 'vitest'
import { CashExchangeLIst, SubFiatTypeBean } from '@/api/wallet/withdraw_bean'
import { exactExchange } from '@/common/amounts/exact_amounts'
import { type Conversion, convert, feesOf, inWallet, priceInWallet, priceOf, transferOf } from './conversion'

const RATES: Record<string, string> = { PHP: '1', USD: '2', BTC: '4000000' }
/**
 * A currency that `RATES` lacks, such as KHR, gets the rate 0, and the rows below expect `null`
 * for it, even for an amount of 0.
 */
const conversion = (from: string, to: string, fee: string | null, feeRatio: string | null): Conversion => ({
  from,
  to,
  fee,
  feeRatio,
  exchange: (from, to, amount) => exactExchange(amount, RATES[from] ?? '0', RATES[to] ?? '0'),
})
const exactAtOddRate: Conversion['exchange'] = (from, _, amount) =>
  exactExchange(amount, ...((from === 'PHP' ? ['1', '58.71'] : ['58.71', '1']) as [string, string]))
const isCrypto = (currency: string) => currency === 'BTC'

// First row: (1000 − 10) / 1.01 = 980.198…, and at 2 pesos per dollar that is 490.099…, so 490.10.
// A fee above the source, as with 5 − 10, gives 0 and not a negative amount.
test.each([
  ['1000', 'PHP', 'USD', '10', '1', '490.10'],
  ['1000', 'PHP', 'BTC', '10', '1', '0.00024505'],
  ['0.5', 'BTC', 'PHP', '0', '0', '2000000'],
  ['123456789012345678.12', 'PHP', 'USD', '0', '0', '61728394506172839.06'],
  ['5', 'PHP', 'USD', '10', '1', '0'],
  ['0.01', 'PHP', 'BTC', '0', '0', '0'],
  ['1000', 'PHP', 'KHR', '0', '0', null],
  ['0', 'PHP', 'KHR', '0', '0', null],
  ['1000', 'PHP', 'USD', '', '1', null],
  ['1000', 'PHP', 'USD', '0', null, null],
])('%s %s in %s for a fee of %s and %s % is %s', (source, from, to, fee, ratio, target) => {
  expect(inWallet(convert(source, conversion(from, to, fee, ratio)), isCrypto(to))).toBe(target)
})

test.each([
  ['490.10', 'PHP', 'USD', '10', '1', '1000'],
  ['100', 'BTC', 'PHP', '0', '1', '0.00002525'],
  ['0.001', 'PHP', 'BTC', '0', '0', '4000'],
  ['0', 'PHP', 'USD', '10', '1', '0'],
])('for %s, %s pays in %s …', (target, from, to, fee, ratio, source) => {
  expect(inWallet(priceOf(target, conversion(from, to, fee, ratio)), isCrypto(from))).toBe(source)
})

// For a target of 1 the price is 58.71 × 1.007 + 3.33 = 62.45097. Rounded to 62.45 it would buy
// slightly less than 1, so `priceInWallet` raises it to 62.46.
test('what is paid for a typed amount brings at least that amount', () => {
  for (const target of ['1', '5', '99.99', '100']) {
    const toDollars = { ...conversion('PHP', 'USD', '3.33', '0.7'), exchange: exactAtOddRate }
    const price = priceInWallet(target, toDollars, false)
    expect(price).toMatch(/^\d+(\.\d\d)?$/)
    expect(Number(convert(price!, toDollars))).toBeGreaterThanOrEqual(Number(target))
  }
})

test('rates and balances that move while the form is filled in move what can be withdrawn', () => {
  let [rate, balance] = ['2', '20']
  const moving = { ...conversion('PHP', 'USD', '0', '0'), exchange: () => exactExchange('1000', '1', rate) }
  const transfer = transferOf('1000', 2, moving, () => balance)
  expect(transfer).toMatchObject({ money_right: '500', balanceAfterExchange: '520' })
  ;[rate, balance] = ['2.5', '0']
  expect(transfer).toMatchObject({ money_right: '400', balanceAfterExchange: '400' })
  // Without a rate the getter falls back to the last amount it returned, here the 400 read just
  // before.
  rate = ''
  expect(transfer.money_right).toBe('400')
})

test('of two methods that pay out the same currency the later one tells the fee', () => {
  const target = (exchangeCurrency: string, fee: string) =>
    new CashExchangeLIst({ exchangeCurrency, fee, feeRatio: '1' })
  const methods = [
    new SubFiatTypeBean({ cashExchangeLIst: [target('USD', '1'), target('BTC', '2')] }),
    new SubFiatTypeBean({ cashExchangeLIst: [target('USD', '3')] }),
    new SubFiatTypeBean(),
  ]
  expect(feesOf(methods, 'USD')).toEqual({ fee: '3', feeRatio: '1' })
  expect(feesOf(methods, 'KHR')).toEqual({ fee: null, feeRatio: null })
})
