/*
 * Pins down how the amount helpers format, parse and calculate, mostly as tables that map an input
 * to its expected output. Similar helpers differ in rounding, cutting, commas and their answer to
 * invalid text, and the tables record these differences. A change in a shared helper such as
 * `DecimalText` can therefore show up in several tables at once.
 */
import { expect, it } from 'vitest'
import { KxFormatUtil } from './kx_format_util'
import { KxMoneyTip } from './kx_money_tip'
import { NumUtil } from './num_util'
import { Tools } from './tools'
import { WalletCurrency } from './wallet_currency'

/** Tests a table of cases: each key is an input, its value the expected output. */
function table(
  name: string,
  format: (amount: string) => string | number,
  cases: Record<string, string | number>,
) {
  it(name, () => {
    // All results are collected before comparing, so a failure shows every wrong case of the
    // table, not just the first.
    const results = Object.keys(cases).map((amount) => [amount, format(amount)])
    expect(Object.fromEntries(results)).toEqual(cases)
  })
}

/**
 * Taken off its class here, and other methods are passed to `table()` the same way, so they can't
 * rely on `this`.
 */
const { formatAmount } = KxFormatUtil
table('formatAmount for crypto', (amount) => formatAmount(1, amount), {
  '0.5': '0.50000000',
  '100': '100.00000000',
  '1234567.123456785': '1,234,567.12345679',
})
// The amount is rounded to 8 decimals before it is cut to 2. So 0.999999999 becomes 1.00000000 and
// then 1.00, while 1234567.899 keeps its .89.
table('formatAmount for fiat', (amount) => formatAmount(2, amount), {
  '1234567.899': '1,234,567.89',
  '-0.5': '-0.50',
  '-1234.5': '-1,234.50',
  '0.999999999': '1.00',
  '': '0.00',
  '1.2.3': '0.00',
  'n/a': '0.00',
})
table('formatAmount1', KxFormatUtil.formatAmount1, { '2.56': '2.5', '3': '3.0', '0.0': '0.0', x: '0.0' })
// Cutting works on digits, not on floating-point numbers: 4.35 * 100 is 434.99999999999994 there,
// which would be cut to 4.34.
table('formatAmount2', KxFormatUtil.formatAmount2, {
  '12.345': '12.34',
  '12.5': '12.50',
  '7': '7.00',
  '.5': '0.50',
  '007': '7.00',
  '-0': '0.00',
  '4.35': '4.35',
  '90071992547409931.29': '90071992547409931.29',
  '1e21': '1000000000000000000000.00',
  x: '0.00',
})
table('formatAmountZero', KxFormatUtil.formatAmountZero, {
  '3': '3',
  '2.5': '2.50',
  '7.126': '7.13',
  '0.004': '0',
  '1.005': '1.01',
  '-1.005': '-1.01',
  '999.995': '1000',
})
table('formatAmountMax8', KxFormatUtil.formatAmountMax8, {
  '0.123456789': '0.12345679',
  '0.12345678': '0.12345678',
  '1.5': '1.5',
  '5': '5',
})
// The ninth decimal is cut off here, whereas `formatAmountMax8` rounds it: 0.123456789 ends in 78
// here and in 79 there.
table('formatAmountMax8least2', KxFormatUtil.formatAmountMax8least2, {
  '5': '5.00',
  '5.1': '5.10',
  '0.123456789': '0.12345678',
  '0.00012345': '0.00012345',
  '1.5e-7': '0.00000015',
  '': '0.00',
})
table('formatWithCommas', KxFormatUtil.formatWithCommas, {
  '1234567.891': '1,234,567.891',
  '-1234': '-1,234',
  '123': '123',
  '0.1234567': '0.1234567',
})
// Amounts with too few decimals are filled up by way of `DecimalText.tolerant()`, which also turns
// "x" into 0.00. Longer ones are cut as text.
table('formatNumText', (amount) => KxFormatUtil.formatNumText(amount, 2), {
  '1234.5678': '1,234.56',
  '1.5': '1.50',
  '100': '100.00',
  x: '0.00',
})
table('getFormatStepCount', KxFormatUtil.getFormatStepCount, {
  '1234567.891': '1,234,567.891',
  '1500': '1,500.00',
  '0.1': '0.1',
})
table('formartNum', (amount) => Tools.formartNum(amount, 2), {
  '1.23456': '1.23',
  '1.2399999': '1.24',
  '-7': '-7.00',
})
table('joinCommaInAmount', (amount) => Tools.joinCommaInAmount(amount), {
  '1234567.891': '1,234,567.89',
  '-0.5': '-0.50',
  '0.001': '0.00',
  '0.129': '0.12',
  '0.1299': '0.13',
  '0.00': '0.00',
  '-0': '0.00',
})
table('joinCommaInAmount without decimals', (amount) => Tools.joinCommaInAmount(amount, { postion: 0 }), {
  '1234': '1,234',
  '-999.9': '-999',
})

// Abbreviation starts at 100000 and cuts after one decimal, dropping a zero: 1050000 is 1.05M, cut
// to 1.0M, shown as 1M.
table('KxMoneyTip.formatNumber cuts', KxMoneyTip.formatNumber, {
  '': '',
  '0': '',
  x: '',
  '99999': '99999',
  '100000': '100K',
  '150500': '150.5K',
  '199999': '199.9K',
  '1234567': '1.2M',
  '1050000': '1M',
  '2500000000': '2.5B',
  '12.34': '12.3',
  '12.04': '12',
  '-250000': '-250000',
})
// Results are whole numbers with halves going up, so 1.0005K is 1000.5 and gives 1001. A small "k"
// or a comma makes the text invalid, which gives 0.
table('parseAbbreviatedNumber', KxMoneyTip.parseAbbreviatedNumber, {
  '1.5K': 1500,
  '1.0005K': 1001,
  '2M': 2_000_000,
  '3B': 3_000_000_000,
  '2.5': 3,
  '0.5': 1,
  '100k': 0,
  '1,000': 0,
  '1.2.3': 0,
  '.': 0,
  '-5': 0,
  '': 0,
})
// Only digits after the last point count: 2, 3 and 4 in "$1.2x34".
table('countDecimalPlaces', KxMoneyTip.countDecimalPlaces, { '12': 0, '1.25': 2, '$1.2x34': 3, '1.2.345': 3 })
table(
  'tiny prizes',
  (amount) => {
    // Amounts that aren't written as a power of ten may come without an exponent, which must not
    // add "undefined" to the text.
    const { text, exponent = '' } = KxMoneyTip.formatScientificNotationWithCommaAndSuperscript(amount)
    return text + exponent
  },
  {
    '0.00000015': '1.5 * 10-7',
    '0.000009': '9 * 10-6',
    '0.00001': '0.00001',
    '0.1234567': '0.123456',
    '1234.5': '1234.5',
    '0': '0',
    soon: 'soon',
  },
)
// Unlike `KxMoneyTip.formatNumber`, this rounds: 199999 gives 200.00k, not 199.9K. The limit
// applies before rounding, so 99999.999 becomes 100000.00 without a "k".
table('WalletCurrency.formatNumber rounds', (amount) => WalletCurrency.formatNumber(amount), {
  '123456.78': '123.46k',
  '199999': '200.00k',
  '2500000': '2.50m',
  '2500000000': '2.50b',
  '99999.999': '100000.00',
  '-250000': '-250000.00',
})

it('puts the currency before the amount, behind a minus sign', () => {
  const { amountByType } = WalletCurrency
  const short = { isFormatNumber: true }
  expect([
    amountByType('1234567.891', 'USD'),
    amountByType('1234567.891', 'USD', { showLegalType: false }),
    amountByType('-50', 'EUR'),
    amountByType('-1234.5', 'eur', { showLegalType: false }),
    amountByType('12', 'XYZ'),
    amountByType('123456.78', 'INR', short),
    amountByType('250000000', 'VND', short),
    amountByType('0.5', 'USDT'),
    amountByType('0.5', 'usdt', { showCrptoType: true }),
    amountByType('1234567.123456789', 'BTC'),
    amountByType(0.0000001, 'BTC'),
  ]).toEqual([
    '$1,234,567.89',
    '1,234,567.89',
    '-€50.00',
    '-€1,234.50',
    'XYZ12.00',
    '₹123.46k',
    '₫250.00m',
    '0.50',
    'usdt0.50',
    '1234567.12345678',
    '0.0000001',
  ])
})

it('knows both symbol tables', () => {
  // "constructor" is a name that plain objects inherit, so a careless lookup would find a function
  // instead of no symbol.
  const codes = ['gbp', 'CAD', 'AED', 'UYU', 'XYZ', 'constructor']
  expect(codes.map(KxMoneyTip.currency)).toEqual(['£', 'CA$', 'AED', '', '', ''])
  expect(codes.map(WalletCurrency.currency)).toEqual(['GBP', '$', 'د.إ', '$', 'XYZ', 'CONSTRUCTOR'])
  expect([KxMoneyTip.currencyMap.size, WalletCurrency.currencyMap.size]).toEqual([148, 147])
  expect(WalletCurrency.currencySvg('')).toBe('assets/images/personal_center/money/common_coin.svg')
})

it('refuses what is no number where a wrong 0 would mislead', () => {
  // The "x" in the second case comes after 8 decimals on purpose: `formatAmountMax8` returns
  // shorter texts unchanged, without parsing them.
  for (const strict of [
    () => Tools.joinCommaInAmount('x'),
    () => KxFormatUtil.formatAmountMax8('0.12345678x'),
    () => WalletCurrency.formatNumber(''),
  ])
    expect(strict).toThrow(SyntaxError)
})

it('calculates exactly', () => {
  expect([NumUtil.add(0.1, 0.2), NumUtil.multiply(19.99, 0.01), NumUtil.multiply(1001, 0.1)]).toEqual([
    0.3, 0.1999, 100.1,
  ])
  // The sum has 38 digits, far more than a JavaScript number can hold, so it is compared as text.
  expect(NumUtil.addDecStr('12345678901234567890.12', '0.000000000000000001').toFixed()).toBe(
    '12345678901234567890.120000000000000001',
  )
})
