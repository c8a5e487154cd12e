import { beforeEach, describe, expect, test } from 'vitest'
import { ExchangeVOList, WithdrawBankBean } from '@/api/wallet/withdraw_bean'
import { type AccountField, AccountForm } from './account_form'
import { accountRows, destinationOf, fillAccount, problemOf, wrongField } from './account_rows'
import { isPixKey, pixKeyWarning } from './formats'

const choices = {
  banks: [new WithdrawBankBean({ bankTitle: 'bdo' }), new WithdrawBankBean({ bankTitle: 'bpi' })],
  keyTypes: ['CPF', 'EMAIL'],
}
let form: AccountForm
beforeEach(() => (form = new AccountForm()))

/** Each field holds its own name, so that the order tells where a value came from. */
function fill() {
  for (const name of Object.keys(form) as AccountField[])
    if (name.endsWith('Controller')) form[name].text = name.replace('Controller', '')
}

test.each([
  [
    'BANK',
    'inr',
    { originBank: 'bdo', withdrawAccount: 'bankAccount', withdrawName: 'accountName', ifscCode: 'ifscCode' },
  ],
  [
    'BANK',
    'JPY',
    { originBank: 'bdo', withdrawAccount: 'bankAccount', withdrawName: 'accountName', ifscCode: 'branch' },
  ],
  [
    'BANK',
    'COP',
    {
      originBank: 'bdo',
      withdrawAccount: 'bankAccount',
      withdrawName: 'accountName',
      accountNo: 'idNumber',
      accountType: 'NIT',
    },
  ],
  [
    'BANK',
    'PEN',
    {
      originBank: 'bdo',
      withdrawAccount: 'bankAccount',
      withdrawName: 'accountName',
      accountNo: 'idNumber',
      accountType: 'RUC',
    },
  ],
  ['BANK', 'BRL', { originBank: 'bdo', withdrawAccount: 'bankAccount', withdrawName: 'accountName' }],
  [
    'FASTERPAYMENTS',
    'GBP',
    {
      withdrawAccount: 'beneficiaryCountryCode',
      withdrawName: 'recipientName',
      accountNo: 'gbpAccountNo',
      accountType: 'sortCode',
      bankBranch: 'bankCodeValue',
    },
  ],
  [
    'CHAPS',
    'GBP',
    {
      withdrawAccount: 'beneficiaryCountryCode',
      withdrawName: 'recipientName',
      accountNo: 'gbpAccountNo',
      accountType: 'sortCode',
      bankBranch: 'bankCodeValue',
    },
  ],
  ['Paypal', 'USD', { withdrawAccount: 'commonAccount', withdrawName: 'recipientName' }],
  [
    'SEPA',
    'EUR',
    {
      withdrawAccount: 'beneficiaryCountryCode',
      withdrawName: 'recipientName',
      accountType: 'bankType',
      ifscCode: 'iban',
    },
  ],
  ['SEPA', 'GBP', { withdrawAccount: 'commonAccount', withdrawName: 'recipientName' }],
  ['PIX', 'BRL', { withdrawAccount: 'commonAccount', withdrawName: 'recipientName', method: 'EMAIL' }],
  ['GCash', 'PHP', { withdrawAccount: 'commonAccount', withdrawName: 'recipientName' }],
  ['FASTERPAYMENTS', 'EUR', null],
  ['SEPAINSTANT', 'USD', null],
  ['gcash', 'PHP', null],
])('%s in %s sends %o', (method, currency, order) => {
  fill()
  form.selIdNumberItem = 3
  form.selAccountTypeItem = 1
  expect(destinationOf(accountRows(method, currency), form, currency, choices)).toEqual(order)
})

test('every method by account has the same two rows', () => {
  const methods =
    'IMPS UPI Nequi FPS Maya GCash GrabPay CBU JZ Easypaisa sada SHOPEEPAY LINKAJA GOPAYDRIVER OVO QRIS ROCKET UPAY BKASH NAGAD eSewa IMEPay PIX'
  for (const method of methods.split(' '))
    expect(accountRows(method, 'USD').map(({ title }) => title)).toEqual([
      'common_account',
      'wallet_recipient_name',
    ])
})

test('the topmost row that is wrong is the one to change', () => {
  const wrong = () => wrongField(accountRows('BANK', 'INR'), form, 'INR')
  expect(wrong()).toBe(form.ifscCodeController)
  form.ifscCodeController.text = 'HDFC0000001'
  form.bankAccountController.text = '12x'
  form.accountNameController.text = 'Mara'
  expect(wrong()).toBe(form.bankAccountController)

  form.bankAccountController.text = '1'.repeat(25)
  expect(wrong()).toBeUndefined()
})

describe('identity documents', () => {
  test.each([
    ['COP', 0, '1234567890', null],
    ['COP', 0, '123456789', 'Please enter 10 digits'],
    ['COP', 1, 'a123456789', null],
    ['COP', 2, 't1234567890', 'Please enter T + 10 digits'],
    ['COP', 3, 'A1234567890', null],
    ['COP', 4, '1234567890', 'Please enter 1 letter + 9 digits'],
    ['PEN', 0, '123456789', 'Please enter 8 digits'],
    ['PEN', 1, '1234567', null],
    ['PEN', 2, '1'.repeat(21), 'Please enter 8-20 digits'],
    ['PEN', 3, '12345678901', null],
    ['PEN', -1, '12345678', 'Please choose your id type'],
    ['PEN', 0, '', 'This field is required'],
  ])('%s document %d with "%s": %s', (currency, type, number, problem) => {
    form.selIdNumberItem = type
    form.idNumberController.text = number
    const row = accountRows('BANK', currency).find(({ input }) => input === 'id')!
    expect(problemOf(row, form, currency)).toBe(problem)
  })
})

test.each([
  ['', '12345678901', true],
  ['CNPJ', '12345678901', false],
  ['EMAIL', 'ana.b-c@mail.com.br', true],
  ['EVP', '123e4567-e89b-12d3-a456-42661417400z', false],
  ['PHONE', '11961234567', true],
  ['PHONE', '119612', false],
  ['TOKEN', 'anything', true],
])('a PIX key of type "%s" may be %s: %s', async (type, key, fits) => {
  expect(await isPixKey(type, key)).toBe(fits)
  expect(pixKeyWarning(type)).not.toBe('')
})

test('a saved account fills the form of its method, and nothing of another account stays', () => {
  fill()
  const saved = { currency: 'PEN', account: '123', name: 'Ana', accountType: 'CE', originBank: 'bpi' }
  fillAccount(accountRows('BANK', 'PEN'), form, new ExchangeVOList(saved), choices)
  expect(form).toMatchObject({
    bankAccountController: { text: '123' },
    accountNameController: { text: 'Ana' },
    idNumberController: { text: '' },
    selIdNumberItem: 2,
    selBankListItem: 1,
  })
  fillAccount(accountRows('BANK', 'PEN'), form, new ExchangeVOList({ originBank: 'closed' }), choices)
  expect(form).toMatchObject({ bankAccountController: { text: '' }, selIdNumberItem: -1, selBankListItem: 0 })

  fillAccount(
    accountRows('PIX', 'BRL'),
    form,
    new ExchangeVOList({ account: 'a@b.br', method: 'EMAIL' }),
    choices,
  )
  expect(form).toMatchObject({ commonAccountController: { text: 'a@b.br' }, selAccountTypeItem: 1 })
})
