/*
 * Tests withdrawals from the request to the settlement, and the checks of addresses and payees on
 * their own. Each test gets a new player, fills the wallets and the ledger directly, and sends
 * requests through `withdraw`, which calls `exchange` without a server. Orders are then settled by
 * hand with `settleWithdrawal`, so a test decides itself whether an order is paid or fails. The
 * settings are shared by all tests, so whatever one of them changes has to be set back.
 */
import { Decimal } from 'decimal.js'
import { beforeEach, expect, test, vi } from 'vitest'
import { lastCode } from '../account/codes'
import { settings } from '../areas/cashier_settings'
import type { Call } from '../core'
import { allCurrencies, walletOf } from '../money'
import { addPlayer, type Player } from '../players'
import { mailCode } from './checks'
import type { Withdrawal } from './entries'
import { ledgerOf } from './ledger'
import { isAddress } from './networks'
import { checkPayee } from './payees'
import { payoutsOf } from './payouts'
import { exchange, settleWithdrawal } from './withdrawals'

settings.review = null
vi.spyOn(console, 'log').mockImplementation(() => {})

const ask = (player: Player, body: object) => ({ player, body, headers: {} }) as unknown as Call
const balance = (player: Player, currency: string) => walletOf(player, currency).wallet

let serial = 0
let mara: Player
beforeEach(() => {
  // Tests change these two settings, so they are set back before each one. The serial number gives
  // every player an e-mail address of his own.
  Object.assign(settings, { fees: 'count', code: null })
  mara = addPlayer({ email: `mara${serial++}@mail.test`, wallets: [], more: { payerChecked: true } })
})

const TRON = 'TR7NHqjeKQxGTCi8q8ZY4pL8otSzgjLj6t'
/**
 * The request fields that name the payee. An entry without `type`, such as USDT, makes `withdraw`
 * take the first payout of the currency. EUR lacks the account, which its test adds.
 */
const TO: Record<string, object> = {
  PHP: { type: 'BANK', withdrawAccount: '001284417702', withdrawName: 'Mara Santos' },
  USDT: { network: 'TRX', withdrawAccount: TRON },
  EUR: { type: 'SEPA' },
}
/** Withdraws to a valid account. `further` replaces fields of the request. */
function withdraw(currency: string, amount: number | string, further: object = {}) {
  const to = TO[currency] as { type?: string }
  const payout = payoutsOf(mara, currency).find((one) => !to.type || ('type' in one && one.type === to.type))!
  return exchange(ask(mara, { payConfigId: payout.id, currency, amount, ...to, ...further }))
}

test('a repeated request makes one withdrawal, and a refused one is returned in full', () => {
  Object.assign(walletOf(mara, 'PHP'), { wallet: '5000.5', lockWallet: '500' })
  const answer = withdraw('PHP', 1200)
  // The same body again yields the stored order, so 1200 is taken once: 5000.5 − 1200 = 3800.5.
  expect(withdraw('PHP', 1200)).toEqual(answer)
  expect(walletOf(mara, 'PHP')).toMatchObject({ wallet: '3800.5', lockWallet: '0' })

  const [order] = ledgerOf(mara).withdrawals
  // The first call returns the money and sets status 3. The other two find the order settled and
  // do nothing, or the balance would grow again.
  for (const isPaid of [false, true, false]) settleWithdrawal(mara, order!, isPaid)
  expect(walletOf(mara, 'PHP')).toMatchObject({ wallet: '5000.5', lockWallet: '500' })
  expect(ledgerOf(mara).withdrawals).toMatchObject([{ status: 3 }])
})

/**
 * Holds just the fields that these tests need. The current time makes the rows count as
 * withdrawals of today.
 */
const made = (count: number, amount: string, currency: string) =>
  Array.from({ length: count }, () => ({ time: Date.now(), status: 2, currency, amount }) as Withdrawal)

// With two withdrawals made, the third is still free, and the fourth costs. The peso fees fit 5
// plus 2 %: 333 × 0.02 + 5 = 11.66. By amount, 29069.76 − 28000 = 1069.76 is still free, so 2069
// pays for the 999.24 above it: 19.98 + 5 = 24.98.
test.each<[rule: 'count' | 'amount', made: number, currency: string, amount: string, fee: string]>([
  ['count', 2, 'PHP', '1000', '0'],
  ['count', 3, 'PHP', '1000', '25'],
  ['count', 3, 'PHP', '333', '11.66'],
  ['count', 3, 'USDT', '20.00000001', '1'],
  // 500 dollars are 29069.76 pesos, of which 2 × 14000 are used.
  ['amount', 2, 'PHP', '1069', '0'],
  ['amount', 2, 'PHP', '2069', '24.98'],
])('free by %s, after %i withdrawals: %s %s costs %s %s', (rule, count, currency, amount, fee) => {
  settings.fees = rule
  ledgerOf(mara).withdrawals = made(count, currency === 'PHP' ? '14000' : '10', currency)
  const needed = new Decimal(amount).plus(fee)
  // One hundred-millionth too little must be refused, and the exact sum must leave 0. The refused
  // attempt stores no order, so the same request can be sent again.
  walletOf(mara, currency).wallet = needed.minus('0.00000001').toFixed()
  expect(() => withdraw(currency, amount)).toThrow('Insufficient balance')
  walletOf(mara, currency).wallet = needed.toFixed()
  expect(withdraw(currency, amount)).toMatchObject({ poundage: fee, withdrawMoney: amount })
  expect(balance(mara, currency)).toBe('0')
})

// Each case breaks one rule, narrowly where it is a number: 99 is one below the minimum, and 10 ×
// 5 − 49.99 leaves 0.01 to bet.
test.each<[refusal: string, prepare: () => unknown, amount?: number]>([
  ['between 100 and 100000', () => {}, 99],
  ['number of withdrawals of a day', () => (ledgerOf(mara).withdrawals = made(5, '100', 'PHP'))],
  [
    'turnover in PHP',
    () =>
      ledgerOf(mara).turnover.push({ currency: 'PHP', amount: '10', multiple: 5, played: '49.99' } as never),
  ],
  ['under maintenance', () => (settings.closed = ['fiat'])],
  ['cannot withdraw', () => (mara.status = 1)],
])('refuses a withdrawal: %s', (refusal, prepare, amount = 500) => {
  // Ample money, so that the balance can't be the reason for the refusal.
  walletOf(mara, 'PHP').wallet = '200000'
  prepare()
  expect(() => withdraw('PHP', amount)).toThrow(refusal)
  expect(balance(mara, 'PHP')).toBe('200000')
  // `beforeEach` doesn't reset this setting, so it would close the method for later tests.
  settings.closed = []
})

test('a new account demands a code, which counts once, and so do the settings', () => {
  walletOf(mara, 'PHP').wallet = '5000'
  withdraw('PHP', 500)
  withdraw('PHP', 600)
  const other = { withdrawAccount: '99', source: 'email' }
  expect(() => withdraw('PHP', 700, other)).toThrow(expect.objectContaining({ code: 10010009 }))
  mailCode({ isGuarded: true })(ask(mara, { account: mara.email }))
  const code = lastCode(mara.email)!
  // A wrong code gives 10010010, a lacking one 10010009. The wrong attempt doesn't use up the
  // right code, which works just below.
  expect(() => withdraw('PHP', 700, { ...other, code: `${code}0` })).toThrow(
    expect.objectContaining({ code: 10010010 }),
  )
  withdraw('PHP', 700, { ...other, code })
  // Settles the three orders first, so that the next refusal is about the used code and not about
  // too many unfinished orders.
  for (const order of ledgerOf(mara).withdrawals) settleWithdrawal(mara, order, true)
  expect(() => withdraw('PHP', 800, { ...other, code })).toThrow(expect.objectContaining({ code: 10010010 }))
  expect(balance(mara, 'PHP')).toBe('3200')

  // With this setting, even the account already used at the start of the test needs a code.
  settings.code = 'email'
  expect(() => withdraw('PHP', 800)).toThrow(expect.objectContaining({ code: 10010009 }))
})

test('for euros, the account is a country, and another IBAN in it is a new account', () => {
  walletOf(mara, 'EUR').wallet = '500'
  const to = { type: 'SEPA', withdrawAccount: 'ES', withdrawName: 'Mara Santos', accountType: 'PERSONAL' }
  // The amounts differ from call to call, so none is taken for a repetition of an earlier request.
  const pay = (ifscCode: string, amount: number) => withdraw('EUR', amount, { ...to, ifscCode })
  pay('ES9121000418450200051332', 50)
  expect(pay('ES9121000418450200051332', 60)).toMatchObject({ withdrawMoney: '60' })
  expect(() => pay('ES7921000813610123456789', 70)).toThrow(expect.objectContaining({ code: 10010009 }))
})

test('a withdrawal can exchange money first, and a failed one returns the original currency', () => {
  walletOf(mara, 'PHP').wallet = '10000'
  walletOf(mara, 'USDT').wallet = '5'
  const base = { baseExchangeAmount: '5872.09', baseExchangeCurrency: 'PHP' }
  // 5872.09 ÷ 1.01 × 0.0172
  expect(withdraw('USDT', 103, base)).toMatchObject({ baseExchangeAmount: '5872.09' })
  // The exchange yields 99.99994851, and 5 + 99.99994851 − 103 = 1.99994851. No fee is due.
  expect([balance(mara, 'PHP'), balance(mara, 'USDT')]).toEqual(['4127.91', '1.99994851'])
  const fail = () => settleWithdrawal(mara, ledgerOf(mara).withdrawals[0]!, false)
  fail()
  expect([balance(mara, 'PHP'), balance(mara, 'USDT')]).toEqual(['10000', '5'])

  // Here more is exchanged than withdrawn. The 49.99994851 left over must go back to pesos as
  // well, or the player would keep both.
  withdraw('USDT', 50, base)
  fail()
  expect([balance(mara, 'PHP'), balance(mara, 'USDT')]).toEqual(['10000', '5'])
})

// The second case changes one character near the end, so the address still looks right but fails
// its checksum.
test.each([
  ['TRX', TRON, true],
  ['TRX', TRON.replace('6t', '7t'), false],
  ['BTC', '1A1zP1eP5QGefi2DMPTfTL5SLmv7DivfNa', true],
  ['BTC', TRON, false],
  ['ETH', `0x${'aB'.repeat(20)}`, true],
  ['ETH', '1A1zP1eP5QGefi2DMPTfTL5SLmv7DivfNa', false],
])('on %s, %s is an address: %s', (network, address, expected) => {
  expect(isAddress(network, address)).toBe(expected)
})

// `bad` is laid over `good`, so a refusal comes from the replaced detail alone. For SEPA, only the
// check digits differ, 88 instead of 89.
test.each<[currency: string, type: string, good: object, bad: object]>([
  ['INR', 'BANK', { ifscCode: 'SBIN0004321' }, { ifscCode: '4321' }],
  [
    'PEN',
    'BANK',
    { accountType: 'DNI', accountNo: '12345678' },
    { accountType: 'RUC', accountNo: '12345678' },
  ],
  [
    'BRL',
    'PIX',
    { method: '', withdrawAccount: '12345678901' },
    { method: 'EMAIL', withdrawAccount: '12345678901' },
  ],
  [
    'EUR',
    'SEPA',
    { withdrawAccount: 'DE', accountType: 'private', ifscCode: 'DE89 3704 0044 0532 0130 00' },
    { ifscCode: 'DE88 3704 0044 0532 0130 00' },
  ],
  [
    'GBP',
    'CHAPS',
    { withdrawAccount: 'GB', accountType: '20-00-00', accountNo: '73105449' },
    { accountNo: '7310544' },
  ],
])('refuses a payee without valid details: %s by %s', (currency, type, good, bad) => {
  const payee = { withdrawAccount: '123', withdrawName: 'Mara', ...good }
  expect(() => checkPayee(currency, type, payee)).not.toThrow()
  expect(() => checkPayee(currency, type, { ...payee, ...bad })).toThrow()
})

test('all 23 wallets and instant payments can be withdrawn to', () => {
  const types = allCurrencies.flatMap((currency) =>
    payoutsOf(mara, currency).map((one) => ('type' in one ? one.type : '')),
  )
  // Further types may occur, also the empty ones of payouts without a type. The test fails only if
  // one of these 23 is missing.
  expect(types).toEqual(
    expect.arrayContaining(
      'IMPS UPI Nequi FPS Maya GCash GrabPay CBU JZ Easypaisa sada SHOPEEPAY LINKAJA GOPAYDRIVER OVO QRIS ROCKET UPAY BKASH NAGAD eSewa IMEPay PIX'.split(
        ' ',
      ),
    ),
  )
})
