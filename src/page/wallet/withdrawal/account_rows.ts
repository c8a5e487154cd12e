import { assign } from '@/kernel/assign'
import type { ExchangeOrder, ExchangeVOList } from '@/api/wallet/withdraw_bean'
import { withdrawAccountValidator } from '@/common/validators/check_address_utils'
import type { Option } from '@/common/form/option'
import { type TextKey, tr } from '@/translation/message'
import { type AccountField, AccountForm } from './account_form'
import { idTypesOf } from './formats'

const BANK = ['BANK']
const UK = ['FASTERPAYMENTS', 'CHAPS']
const PAYPAL = ['Paypal']
/** Stands for all withdrawal methods except `BANK`, `UK` and `PAYPAL`, including methods unknown to the app. */
const OTHER = null
const BY_ACCOUNT = (
  'IMPS UPI Nequi FPS Maya GCash GrabPay CBU JZ Easypaisa sada SHOPEEPAY LINKAJA GOPAYDRIVER OVO QRIS ' +
  'ROCKET UPAY BKASH NAGAD eSewa IMEPay PIX'
).split(' ')

/** The fields in which two saved accounts can differ, besides `account` itself. */
const DETAILS = [
  'ifscCode',
  'accountNo',
  'accountType',
  'bankBranch',
  'originBank',
  'method',
] as const satisfies (keyof ExchangeOrder)[]

/** The server's field names in a saved account. Orders use the same names, except for `account` and `name`. */
type Key = 'account' | 'name' | (typeof DETAILS)[number]

interface Row {
  methods: readonly string[] | typeof OTHER
  /** The row is shown only for this currency; if not set, for all. */
  currency?: string
  title: TextKey | 'IFSC Code'
  field: AccountField
  /** The server's name for the value. If not set, the value isn't sent. */
  key?: Key
}
interface TextRow extends Row {
  input: 'text' | 'id'
  /** The value is optional, and isn't sent with the order. */
  unsent?: true
  /**
   * Set if this row holds the account number. For these methods, the server expects the country code in its field
   * `account`, and the account number in another field.
   */
  isNumber?: true
  inputmode?: 'numeric'
}
/** A row with a list of options. Its field holds the value of the chosen option. */
interface ChoiceRow extends Row {
  input: 'bank' | 'keyType'
  /** The account field that holds the chosen option. It is cleared if that option is no longer offered. */
  account: AccountField
}
export type AccountRow = TextRow | ChoiceRow

const text = (
  [methods, currency]: [Row['methods'], string?],
  title: Row['title'],
  field: AccountField,
  key?: Key,
  more: Partial<TextRow> = {},
): TextRow => ({ input: 'text', methods, currency, title, field, key, ...more })

/** The rows of the account forms for all methods and currencies, in display order. */
const ROWS: AccountRow[] = [
  {
    input: 'bank',
    methods: BANK,
    title: 'wallet_select_bank',
    field: 'bankController',
    key: 'originBank',
    account: 'bankAccountController',
  },
  text([BANK, 'INR'], 'IFSC Code', 'ifscCodeController', 'ifscCode'),
  text([BANK, 'JPY'], 'wallet_bank_branch', 'branchController', 'ifscCode'),
  text([BANK], 'wallet_bank_account', 'bankAccountController', 'account', { inputmode: 'numeric' }),
  text([BANK], 'wallet_account_mame', 'accountNameController', 'name'),
  text([BANK, 'COP'], 'wallet_id_number', 'idNumberController', 'accountNo', { input: 'id' }),
  text([BANK, 'PEN'], 'wallet_id_number', 'idNumberController', 'accountNo', { input: 'id' }),

  text([UK, 'GBP'], 'wallet_beneficiary_country_code', 'beneficiaryCountryCodeController', 'account'),
  text([UK, 'GBP'], 'wallet_recipient_name', 'recipientNameController', 'name'),
  text([UK, 'GBP'], 'wallet_sort_code', 'sortCodeController', 'accountType'),
  text([UK, 'GBP'], 'user_account', 'gbpAccountNoController', 'accountNo', {
    inputmode: 'numeric',
    isNumber: true,
  }),
  text([UK, 'GBP'], 'wallet_bank_codeKey', 'bankCodeKeyController'),
  text([UK, 'GBP'], 'wallet_bank_codeValue', 'bankCodeValueController', 'bankBranch'),
  text([['CHAPS']], 'wallet_beneficiary_postal_code', 'beneficiaryPostalCodeController', 'ifscCode', {
    unsent: true,
  }),

  text([PAYPAL], 'common_account', 'commonAccountController', 'account'),
  text([PAYPAL], 'wallet_recipient_name', 'recipientNameController', 'name'),

  text([OTHER, 'EUR'], 'wallet_beneficiary_country_code', 'beneficiaryCountryCodeController', 'account'),
  {
    input: 'keyType',
    methods: OTHER,
    currency: 'BRL',
    title: 'wallet_account_Type',
    field: 'keyTypeController',
    key: 'method',
    account: 'commonAccountController',
  },
  text([BY_ACCOUNT], 'common_account', 'commonAccountController', 'account'),
  text([['SEPA'], 'GBP'], 'common_account', 'commonAccountController', 'account'),
  text([OTHER], 'wallet_recipient_name', 'recipientNameController', 'name'),
  text([OTHER, 'EUR'], 'wallet_bank_type', 'bankTypeController', 'accountType'),
  text([OTHER, 'EUR'], 'wallet_iban', 'ibanController', 'ifscCode', { isNumber: true }),
]

const withOwnForm = [...BANK, ...UK, ...PAYPAL]

/** Returns the rows of the account form for a withdrawal method. `method` is case-sensitive, `currency` is not. */
export const accountRows = (method: string, currency: string): AccountRow[] =>
  ROWS.filter(
    (row) =>
      (row.methods?.includes(method) ?? !withOwnForm.includes(method)) &&
      (row.currency ?? currency.toUpperCase()) === currency.toUpperCase(),
  )

/** The options of the two lists: banks, and types of PIX keys (accounts for instant payments in Brazil). */
export type Choices = Record<ChoiceRow['input'], readonly Option[]>

const isChoice = (row: AccountRow): row is ChoiceRow => 'account' in row
const idTypeOf = (form: AccountForm, currency: string) =>
  idTypesOf(currency).find(({ code }) => code === form.idType)

/** Returns the error text for a row, or `null` if its value is valid. */
export function problemOf(
  row: AccountRow,
  form: AccountForm,
  currency: string,
  choices: Choices,
): string | null {
  const { text } = form[row.field]
  if (isChoice(row)) return text || !choices[row.input].length ? null : tr('auth_required')
  if (row.unsent) return null
  if (!text) return tr('auth_required')
  const fault = row.field === 'bankAccountController' && withdrawAccountValidator(text)
  if (fault === 'wallet_account_digits') return tr('wallet_withdraw_account_only_number')
  if (fault) return tr(fault)
  if (row.input !== 'id') return null
  const type = idTypeOf(form, currency)
  if (!type) return tr('wallet_choose_id_type')
  return type.pattern.test(text) ? null : type.warning()
}

/** Returns the first field with an invalid value, from the top of the form. */
export function wrongField(
  rows: readonly AccountRow[],
  form: AccountForm,
  currency: string,
  choices: Choices,
) {
  const wrong = rows.find((row) => problemOf(row, form, currency, choices))
  return wrong && form[wrong.field]
}

/** Returns the order's fields for the receiving account, or `null` if the form has no account field. */
export function destinationOf(
  rows: readonly AccountRow[],
  form: AccountForm,
  currency: string,
): Partial<ExchangeOrder> | null {
  const saved: Partial<Record<Key, string>> = {}
  for (const row of rows)
    if (row.key && (isChoice(row) || !row.unsent)) saved[row.key] ??= form[row.field].text
  const { account, name, ...others } = saved
  if (account === undefined) return null
  return {
    withdrawAccount: account,
    withdrawName: name,
    ...others,
    ...(rows.some(({ input }) => input === 'id') && { accountType: idTypeOf(form, currency)?.code }),
  }
}

/** Whether an order is paid to this saved account. */
export const isSameAccount = (order: ExchangeOrder, saved: ExchangeVOList) =>
  order.withdrawAccount === saved.account && DETAILS.every((key) => (order[key] ?? '') === (saved[key] ?? ''))

/** Returns the account number to show to the player. For some methods, `withdrawAccount` holds a country code. */
export function accountOf(order: ExchangeOrder): string | null {
  const rows = accountRows(order.type ?? '', order.currency ?? '')
  const key = DETAILS.find((key) => rows.some((row) => 'isNumber' in row && row.key === key))
  return (key && order[key]) ?? order.withdrawAccount
}

/**
 * Creates the account form for a withdrawal method. The entries in `before`, the form of the previous method, are
 * copied. Lists in which nothing is selected start with their first option.
 */
export function createForm(before: AccountForm, rows: readonly AccountRow[], choices: Choices) {
  const form = new AccountForm()
  for (const row of rows)
    form[row.field].text =
      before[row.field].text || (isChoice(row) ? (choices[row.input][0]?.value ?? '') : '')
  return form
}

/**
 * Whether the player hasn't changed the form, and isn't about to: its texts are empty, its lists show their first
 * options, and no field has the focus.
 */
export const isBlank = (rows: readonly AccountRow[], form: AccountForm, choices: Choices) =>
  rows.every((row) => {
    const { text, focused } = form[row.field]
    return !focused && text === (isChoice(row) ? (choices[row.input][0]?.value ?? '') : '')
  })

/** Fills the form from an account that the player has used before. */
export function fillAccount(rows: readonly AccountRow[], form: AccountForm, account: ExchangeVOList) {
  for (const row of rows) {
    if (row.key) assign(form[row.field], { text: account[row.key] ?? '', error: false })
    if (row.input === 'id') form.idType = account.accountType ?? ''
  }
}

/** Clears chosen options that are no longer offered, and the accounts that belonged to them. */
export function clearUnavailable(rows: readonly AccountRow[], form: AccountForm, choices: Choices) {
  for (const row of rows.filter(isChoice)) {
    const offers = choices[row.input]
    const { text } = form[row.field]
    if (!text || !offers.length || offers.some(({ value }) => value === text)) continue
    form[row.field].clear()
    form[row.account].clear()
  }
}
