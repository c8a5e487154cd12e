import { tr, trNamed } from '@/translation/message'

/** The valid format of an account or document number, and the warning that is shown for any other. */
export interface Format {
  pattern: RegExp
  warning: () => string
}

/** Returns the format of a number with `count` digits. `count` can also be a range, like "7-12". */
const digits = (count: string): Format => ({
  pattern: new RegExp(`^\\d{${count.replace('-', ',')}}$`),
  warning: () => trNamed('wallet_digits_vail', { count }),
})

/** A type of identity document. Some countries need its number for a payment to a bank account. */
export interface IdType extends Format {
  /** The server's name for this type. */
  code: string
  label: () => string
}

const letterAnd9: Format = { pattern: /^[A-Za-z]\d{9}$/, warning: () => tr('wallet_ce_pavail') }

/** The accepted types of identity documents for each currency. */
const ID_TYPES: Record<string, IdType[]> = {
  COP: [
    { code: 'CC', label: () => tr('wallet_cashypay_cc'), ...digits('10') },
    { code: 'CE', label: () => tr('wallet_cashypay_ce'), ...letterAnd9 },
    {
      code: 'TI',
      label: () => tr('wallet_cashypay_ti'),
      pattern: /^T\d{10}$/,
      warning: () => tr('wallet_ti_vail'),
    },
    {
      code: 'NIT',
      label: () => tr('wallet_cashypay_nit'),
      pattern: /^[A-Za-z]\d{9,10}$/,
      warning: () => tr('wallet_nit_vail'),
    },
    { code: 'PA', label: () => tr('wallet_cashypay_pa'), ...letterAnd9 },
  ],
  PEN: [
    { code: 'DNI', label: () => tr('wallet_pecashy_dni'), ...digits('8') },
    { code: 'PAS', label: () => tr('wallet_pecashy_pas'), ...digits('7-12') },
    { code: 'CE', label: () => tr('wallet_pecashy_ce'), ...digits('8-20') },
    { code: 'RUC', label: () => tr('wallet_pecashy_ruc'), ...digits('11') },
  ],
}

export const idTypesOf = (currency: string) => ID_TYPES[currency.toUpperCase()] ?? []

const uuid: Format = {
  pattern: /^[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12}$/i,
  warning: () => tr('wallet_format_vail'),
}

const PIX_KEYS: Record<string, Format> = {
  CPF: digits('11'),
  CNPJ: digits('14'),
  EMAIL: { pattern: /^[\w.-]+@([\w-]+\.)+[\w-]{2,4}$/, warning: () => tr('wallet_email_vail') },
  RANDOMKEY: uuid,
  EVP: uuid,
  PHONE: { pattern: /^\d+$/, warning: () => tr('auth_phone_error') },
}

const pixKeyFormat = (type: string) => PIX_KEYS[type || 'CPF']

export const pixKeyWarning = (type: string) => pixKeyFormat(type)?.warning() ?? tr('auth_required')

/**
 * Whether a PIX key (an account for instant payments in Brazil) is valid for its type. Keys of unknown types pass:
 * the server will check them.
 */
export async function isPixKey(type: string, key: string): Promise<boolean> {
  const format = pixKeyFormat(type)
  if (!format) return true
  if (type !== 'PHONE' || !format.pattern.test(key)) return format.pattern.test(key)
  // Loaded on demand, because the phone number rules are larger than the whole form, and few players need them.
  const { isPhoneNumber } = await import('@/common/validators/phone_number')
  return isPhoneNumber('55', key)
}
