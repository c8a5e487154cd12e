/*
 * Checks the withdrawal form from the choice of its rows to the order that is sent. `accountRows`
 * turns a method and a currency into rows; the other functions apply these rows to the form, to
 * find the topmost mistake, build the order, fill in a saved account or clear what no longer fits.
 * The tests share the `form` variable, which gets a new form before each of them.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { ExchangeVOList } from '@/api/wallet/withdraw_bean'
import { type AccountField, AccountForm } from './account_form'
import {
  accountRows,
  clearUnavailable,
  createForm,
  destinationOf,
  fillAccount,
  problemOf,
  wrongField,
} from './account_rows'
import { isPixKey, pixKeyWarning } from './formats'

const options = (...names: string[]) => names.map((name) => ({ value: name, label: name }))
const choices = { bank: options('bdo', 'bpi'), keyType: options('CPF', 'EMAIL') }
let form: AccountForm
beforeEach(() => (form = new AccountForm()))

/** Fills each field with its own name, so that the tests see which field a value in the order came from. */
function fill() {
  // `bankController` gets the text "bank", for example. The check of the suffix skips `idType`,
  // which is a plain string and not a field.
  for (const name of Object.keys(form) as AccountField[])
    if (name.endsWith('Controller')) form[name].text = name.replace('Controller', '')
}

// `null` is expected where a method doesn't serve the currency or its name is in the wrong case,
// like "gcash". The currency's case doesn't matter, as "inr" shows. `SEPA` in GBP falls back to
// the common account.
test.each([
  [
    'BANK',
    'inr',
    { originBank: 'bank', withdrawAccount: 'bankAccount', withdrawName: 'accountName', ifscCode: 'ifscCode' },
  ],
  [
    'BANK',
    'JPY',
    { originBank: 'bank', withdrawAccount: 'bankAccount', withdrawName: 'accountName', ifscCode: 'branch' },
  ],
  [
    'BANK',
    'COP',
    {
      originBank: 'bank',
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
      originBank: 'bank',
      withdrawAccount: 'bankAccount',
      withdrawName: 'accountName',
      accountNo: 'idNumber',
      accountType: 'RUC',
    },
  ],
  ['BANK', 'BRL', { originBank: 'bank', withdrawAccount: 'bankAccount', withdrawName: 'accountName' }],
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
  ['PIX', 'BRL', { withdrawAccount: 'commonAccount', withdrawName: 'recipientName', method: 'keyType' }],
  ['GCash', 'PHP', { withdrawAccount: 'commonAccount', withdrawName: 'recipientName' }],
  ['FASTERPAYMENTS', 'EUR', null],
  ['SEPAINSTANT', 'USD', null],
  ['gcash', 'PHP', null],
])('%s in %s sends %o', (method, currency, order) => {
  fill()
  // Set in every case, though only the orders in COP and PEN contain it. The others show that it
  // isn't sent without need.
  form.idType = currency === 'COP' ? 'NIT' : 'RUC'
  expect(destinationOf(accountRows(method, currency), form, currency)).toEqual(order)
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
  const wrong = () => wrongField(accountRows('BANK', 'INR'), form, 'INR', choices)
  expect(wrong()).toBe(form.bankController)
  form.bankController.text = 'bpi'
  // The account number and name are still empty as well, so the row of `ifscCodeController` must
  // come before theirs.
  expect(wrong()).toBe(form.ifscCodeController)
  form.ifscCodeController.text = 'HDFC0000001'
  form.bankAccountController.text = '12x'
  form.accountNameController.text = 'Mara'
  expect(wrong()).toBe(form.bankAccountController)

  form.bankAccountController.text = '1'.repeat(25)
  expect(wrong()).toBeUndefined()
})

describe('identity documents', () => {
  // The rule depends on both currency and type: "CE" is a letter and 9 digits in COP, but 8 to 20
  // digits in PEN, so 21 fail there. A missing type is reported even if a number has been entered.
  test.each([
    ['COP', 'CC', '1234567890', null],
    ['COP', 'CC', '123456789', 'Please enter 10 digits'],
    ['COP', 'CE', 'a123456789', null],
    ['COP', 'TI', 't1234567890', 'Please enter T + 10 digits'],
    ['COP', 'NIT', 'A1234567890', null],
    ['COP', 'PA', '1234567890', 'Please enter 1 letter + 9 digits'],
    ['PEN', 'DNI', '123456789', 'Please enter 8 digits'],
    ['PEN', 'PAS', '1234567', null],
    ['PEN', 'CE', '1'.repeat(21), 'Please enter 8-20 digits'],
    ['PEN', 'RUC', '12345678901', null],
    ['PEN', '', '12345678', 'Please choose your id type'],
    ['PEN', 'DNI', '', 'This field is required'],
  ])('%s document "%s" with "%s": %s', (currency, type, number, problem) => {
    form.idType = type
    form.idNumberController.text = number
    const row = accountRows('BANK', currency).find(({ input }) => input === 'id')!
    expect(problemOf(row, form, currency, choices)).toBe(problem)
  })
})

// Without a type, 11 digits are accepted, while CNPJ refuses the same ones. The EVP key fails on
// its last character, as z is no hexadecimal digit.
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

test('numbers are written and copied in groups, and e-mail addresses have points of their own', () => {
  // Enters a text either pasted at once or typed letter by letter through the filter, then leaves
  // the field. Leaving matters, because `AnyAccount` removes separators only then.
  const put = (field: AccountField, text: string, isTyped = false) => {
    const control = form[field]
    control.clear()
    if (!isTyped) control.paste(text)
    else
      for (const letter of text)
        control.text = control.filter(control.text + letter, control.text, {
          text: letter,
          isTyped,
          at: control.text.length,
        })!
    control.leave()
    return control.text
  }
  // Both ways must give the same result. The point and hyphen in the e-mail address stay, while
  // 123.456.789-09 becomes 12345678909.
  for (const isTyped of [false, true])
    expect([
      put('commonAccountController', '123.456.789-09', isTyped),
      put('commonAccountController', '12.345.678/0001-95', isTyped),
      put('commonAccountController', '12.ana-b@mail.test', isTyped),
      put('idNumberController', 'T-1.234.567.890', isTyped),
      put('bankAccountController', '0012 3456-78', isTyped),
    ]).toEqual(['12345678909', '12345678000195', '12.ana-b@mail.test', 'T1234567890', '0012345678'])

  // The letters in a pasted number aren't dropped silently. They stay in the field, so the player
  // is told about them instead of paying to 1234.
  put('bankAccountController', '12AB34')
  const row = accountRows('BANK', 'PHP').find(({ field }) => field === 'bankAccountController')!
  expect(problemOf(row, form, 'PHP', choices)).toBe('Bank card number must be digits only')
})

test('a saved account fills the form of its method, and nothing of another account stays', () => {
  // Every field first holds the text of another account. The saved one has no document number, so
  // `idNumberController` must end up empty and not keep "idNumber".
  fill()
  const rows = accountRows('BANK', 'PEN')
  const saved = { currency: 'PEN', account: '123', name: 'Ana', accountType: 'CE', originBank: 'bpi' }
  fillAccount(rows, form, new ExchangeVOList(saved))
  clearUnavailable(rows, form, choices)
  expect(form).toMatchObject({
    bankAccountController: { text: '123' },
    accountNameController: { text: 'Ana' },
    idNumberController: { text: '' },
    idType: 'CE',
    bankController: { text: 'bpi' },
  })
})

test('the first bank serves who has chosen none, and an account never changes its bank', () => {
  const rows = accountRows('BANK', 'PHP')
  // No bank is chosen in the old form, so the new one gets the first, `bdo`.
  form = createForm(form, rows, choices)
  form.bankAccountController.text = '555'
  const shown = () => [form.bankController.text, form.bankAccountController.text]
  expect(shown()).toEqual(['bdo', '555'])
  // `bdo` is no longer first but still offered, so nothing changes.
  clearUnavailable(rows, form, { ...choices, bank: options('new', 'bdo') })
  expect(shown()).toEqual(['bdo', '555'])
  // Now `bdo` is gone. The form doesn't move on to `new`, because the account number was entered
  // for the old bank: both are cleared, and the player must choose again.
  clearUnavailable(rows, form, { ...choices, bank: options('new', 'bpi') })
  expect(shown()).toEqual(['', ''])
  expect(wrongField(rows, form, 'PHP', choices)).toBe(form.bankController)
})
