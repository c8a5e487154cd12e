import { currencySymbols, walletCurrencySymbols } from '@/common/amounts/currency_symbols'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { plainText } from '@/common/parsing/plain_text'
import { locale } from '@/translation/message'

/** The Arabic decimal point, which never separates thousands. */
export const ARABIC_POINT = '٫'

/** The signs with which the player writes amounts of a currency. */
export interface Notation {
  point: string
  /** The sign between the thousands. */
  thousands: string
  isCoin: boolean
}

const symbols = [...currencySymbols, ...walletCurrencySymbols]
const countries = new Set(symbols.map(([code]) => code))

/** Returns the signs for the player's language and the currency's country: Mexico 20,000.00, Colombia 20.000,00. */
export function notationOf(currency: string): Notation {
  const code = currency.toUpperCase()
  const isFiat = countries.has(code)
  const language = locale.language.split(/[-_]/, 1)[0] || 'en'
  const format = new Intl.NumberFormat(isFiat ? `${language}-${code.slice(0, 2)}` : language, {
    numberingSystem: 'latn',
  })
  const parts = format.formatToParts(1234567.5)
  const signOf = (wanted: string) => parts.find(({ type }) => type === wanted)?.value ?? ''
  return { point: signOf('decimal'), thousands: signOf('group'), isCoin: !!code && !isFiat }
}

export interface Reading {
  whole: string
  /** The digits after the decimal point; `undefined` if there is no point. */
  fraction?: string
  /**
   * The thousands separator, such as the comma in "1,000". It is also recognised while the player is still typing the
   * digits after it, as in "1,0".
   */
  thousands?: string
}

/**
 * Reads digits and the signs between them; `null` if they are no number. The language's sign for thousands counts as
 * a decimal point until three digits follow it, because the app itself writes 20,000.00 in every language. For
 * crypto, "2.500" could mean both and is read as 2.5, the smaller and safer amount.
 */
export function readNumber(text: string, { thousands, isCoin }: Notation): Reading | null {
  const groups = text.split(/\D/)
  const signs = Array.from(text.replace(/\d/g, ''))
  const last = signs.at(-1) ?? ''
  const isSame = signs.every((sign) => sign === last)
  const isRepeated = isSame && signs.length > 1
  const mayGroup =
    /[.,]/.test(last) && isSame && (isRepeated || (last === thousands && /^[1-9]\d{0,2}$/.test(groups[0]!)))
  const isCoinPoint = isCoin && last === '.' && !isRepeated
  const groupsNow = mayGroup && !isCoinPoint && groups.at(-1)!.length === 3

  const fraction = /[.,٫]/.test(last) && !groupsNow ? groups.pop() : undefined
  if (fraction !== undefined) signs.pop()
  const areThousands = signs.every((sign) => sign === signs[0] && /[\s'’٬.,]/.test(sign))
  const areGroups = /^\d{1,3}(,\d{2,3})*,\d{3}$/.test(groups.join())
  if (groups.length > 1 && !(areThousands && areGroups)) return null
  return { whole: groups.join(''), fraction, thousands: mayGroup ? last : undefined }
}

/** Returns the digits, points and commas of a text, with digits of other scripts converted. */
export const typedSigns = (text: string) =>
  plainText(text)
    .replace(/،/g, ',')
    .replace(/[^\d.,٫]/g, '')

/** Splits a copied amount into the number, from its first digit to the last, and the text after it. */
const PARTS = /^(?:\D*?[\p{L}/]\.|\D*?)([.,٫]?\d(?:.*\d)?)(\D*)$/su

const tidy = (currency: string) => currency.replace(/[\s.,-]/g, '').toLowerCase()
const currencies = new Set(symbols.flat().concat(WalletCurrency.cryptoCurrency, 'đ').map(tidy))
/** Whether a text is a currency's name or symbol, or empty. Single letters don't count, because "5K" means 5000. */
const isCurrency = (text: string) => !text || (currencies.has(text) && !/^[a-z]$/.test(text))

/**
 * Reads a copied amount, which may contain a currency and spaces: "₱ 1,234.50", "1.234,50 €". Returns `null` for
 * other texts. Money has two decimals, so "1.234" and "1,234" mean 1234 in every language.
 */
export function readCopied(text: string, notation: Notation): Reading | null {
  // `plainText()` would turn "½" and "10²" into other numbers.
  if (/\p{No}/u.test(text)) return null
  const [, number, behind] = PARTS.exec(plainText(text)) ?? []
  if (!number || !isCurrency(tidy(behind!))) return null
  const thousands = notation.isCoin ? notation.thousands : number.replace(/\d/g, '')
  return readNumber(number, { ...notation, thousands })
}
