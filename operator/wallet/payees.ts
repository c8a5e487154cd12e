/*
 * Checks the account that a withdrawal should go to, and compares it with saved ones. `checkPayee`
 * collects pairs of a result and a complaint, from `rulesFor` and `bankRules` or from the coin's
 * networks, and refuses with the first complaint whose rule isn't met. All rules are evaluated
 * before that, so each has to cope with missing fields, hence the empty defaults. What a field
 * holds depends on the method: `ifscCode` can be an IFSC code, a Japanese branch or an IBAN.
 */
import { Refusal } from '../core'
import { isCrypto } from '../money'
import { isAddress, networksOf } from './networks'
import { banksOf } from './methods'

const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i
const PIX_KEYS: Record<string, RegExp> = {
  CPF: /^\d{11}$/,
  CNPJ: /^\d{14}$/,
  EMAIL: /^[^\s@]+@[^\s@]+\.[^\s@]+$/,
  PHONE: /^\+?[\d ]{8,15}$/,
  RANDOMKEY: UUID,
  EVP: UUID,
}
export const PIX_KEY_TYPES = Object.keys(PIX_KEYS).join()

/**
 * The keys are the currency and then the type of ID, which arrives as `accountType`. A currency
 * without an entry needs no ID number.
 */
const ID_NUMBERS: Record<string, Record<string, RegExp>> = {
  COP: {
    CC: /^\d{10}$/,
    CE: /^[a-z]\d{9}$/i,
    TI: /^T\d{10}$/,
    NIT: /^[a-z]\d{9,10}$/i,
    PA: /^[a-z]\d{9}$/i,
  },
  PEN: { DNI: /^\d{8}$/, PAS: /^\d{7,12}$/, CE: /^\d{8,20}$/, RUC: /^\d{11}$/ },
}

function isIban(text: string) {
  const iban = text.replaceAll(' ', '').toUpperCase()
  if (!/^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/.test(iban)) return false
  // The first four characters move to the end and letters become numbers from A = 10 to Z = 35, so
  // GB82 ends the digits as 161182. The result is too long for exact arithmetic with `Number`,
  // hence `BigInt`.
  const digits = (iban.slice(4) + iban.slice(0, 4)).replace(/[A-Z]/g, (letter) =>
    String(letter.charCodeAt(0) - 55),
  )
  return BigInt(digits) % 97n === 1n
}

type Payee = Record<string, string | undefined>

/** The details of a saved account beyond its number. For euros and some pounds, that "number" is only a country. */
export function detailsOf({ ifscCode, originBank, accountNo, accountType, bankBranch, method }: Payee) {
  // `isSameAccount` compares exactly these fields, so adding one here also makes it part of what
  // tells two accounts apart.
  return { ifscCode, originBank, accountNo, accountType, bankBranch, method }
}

/** Whether a payee has the same account as a saved one. */
export const isSameAccount = (saved: Record<string, unknown>, payee: Payee) =>
  saved.account === payee.withdrawAccount &&
  Object.entries(detailsOf(payee)).every(([key, text]) => (saved[key] ?? '') === (text ?? ''))
type Rule = [isMet: boolean, complaint: string]

function bankRules(currency: string, payee: Payee): Rule[] {
  const { withdrawAccount = '', originBank, ifscCode = '', accountType = '', accountNo = '' } = payee
  const banks = banksOf(currency)
  const numbers = ID_NUMBERS[currency]
  // Rules for a single currency count as met in all others: for PHP, the IFSC code isn't even
  // tested. An unknown ID type finds no pattern and is refused.
  return [
    [/^\d{1,25}$/.test(withdrawAccount), 'A bank account has up to 25 digits'],
    [!originBank || banks.some(({ name }) => name === originBank), 'Please choose one of the listed banks'],
    [currency !== 'INR' || /^[A-Z]{4}0[A-Z\d]{6}$/i.test(ifscCode), 'This IFSC code is not valid'],
    [currency !== 'JPY' || !!ifscCode, 'The branch of the bank is missing'],
    [!numbers || !!numbers[accountType]?.test(accountNo), 'This ID number does not fit its type'],
  ]
}

function rulesFor(currency: string, type: string, payee: Payee): Rule[] {
  const { withdrawAccount = '', ifscCode = '', accountType = '', accountNo = '', method } = payee
  const isCountry: Rule = [/^[A-Z]{2}$/i.test(withdrawAccount), 'A country code has two letters']
  if (type === 'BANK') return bankRules(currency, payee)
  if (currency === 'EUR')
    return [
      isCountry,
      [!!accountType, 'The customer type is missing'],
      [isIban(ifscCode), 'This IBAN is not valid'],
    ]
  if (type === 'FASTERPAYMENTS' || type === 'CHAPS')
    return [
      isCountry,
      [/^\d\d-?\d\d-?\d\d$/.test(accountType), 'A sort code has six digits'],
      [/^\d{8}$/.test(accountNo), 'An account in the United Kingdom has eight digits'],
    ]
  // Without a key type, the key is tested as a CPF, so it needs 11 digits.
  if (type === 'PIX')
    return [[!!PIX_KEYS[method || 'CPF']?.test(withdrawAccount), 'This PIX key does not fit its type']]
  if (type === 'UPI') return [[/^[\w.-]+@[\w.-]+$/.test(withdrawAccount), 'This UPI ID is not valid']]
  if (type === 'CBU') return [[/^\d{22}$/.test(withdrawAccount), 'A CBU has 22 digits']]
  return []
}

/** Refuses a payee with invalid account data. */
export function checkPayee(currency: string, type: string, payee: Payee) {
  const { withdrawAccount = '', withdrawName, network = '' } = payee
  // The order decides which complaint the player sees. The network has to be checked too, because
  // `isAddress` tests unknown networks like Ethereum. A name that is left out passes, but a blank
  // one doesn't.
  const rules: Rule[] = [
    [!!withdrawAccount.trim(), 'The account is missing'],
    [withdrawName === undefined || !!withdrawName.trim(), 'The name of the recipient is missing'],
    ...(isCrypto(currency)
      ? ([
          [
            networksOf(currency).some(({ code }) => code === network),
            `${currency} is not paid out on ${network}`,
          ],
          [isAddress(network, withdrawAccount), `This is no address of the network ${network}`],
        ] satisfies Rule[])
      : rulesFor(currency, type, payee)),
  ]
  const broken = rules.find(([isMet]) => !isMet)
  if (broken) throw new Refusal(500, broken[1])
}
