import { currencySymbols, walletCurrencySymbols } from '@/common/amounts/currency_symbols'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { plainText } from '@/common/parsing/plain_text'
import { locale } from '@/translation/message'

// What the signs mean

/** Stands before decimals wherever it is written. */
export const ARABIC_POINT = '٫'

/** How the player writes amounts of a currency. */
export interface Notation {
  point: string
  /** Between the thousands. */
  thousands: string
  isCoin: boolean
}

const symbols = [...currencySymbols, ...walletCurrencySymbols]
const countries = new Set(symbols.map(([code]) => code))

/** By his language and the currency's country: Mexico writes 20,000.00 and Colombia 20.000,00, both in Spanish. */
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

// Reading them

export interface Reading {
  whole: string
  /** Missing without a point. */
  fraction?: string
  /** What stands between the thousands, or will once three digits follow it. */
  thousands?: string
}

/**
 * Reads digits and the signs between them; `null` when they make no number. The language's sign for thousands is one as
 * soon as three digits follow it. With fewer it is a point: the app itself writes 20,000.00 in every language. "2.500"
 * coins can mean both, and the smaller amount is the safer one.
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

/** The digits, points and commas of what was typed, in whatever script. */
export const typedSigns = (text: string) =>
  plainText(text)
    .replace(/،/g, ',')
    .replace(/[^\d.,٫]/g, '')

// Pasted

/** What stands before the first digit, from there to the last one, and what stands behind. */
const PARTS = /^(?:\D*?[\p{L}/]\.|\D*?)([.,٫]?\d(?:.*\d)?)(\D*)$/su

const tidy = (currency: string) => currency.replace(/[\s.,-]/g, '').toLowerCase()
const currencies = new Set(symbols.flat().concat(WalletCurrency.cryptoCurrency, 'đ').map(tidy))
/** "5K" and "5 mil" are thousands. */
const isCurrency = (text: string) => !text || (currencies.has(text) && !/^[a-z]$/.test(text))

/**
 * A copied amount, with its currency and blanks: "₱ 1,234.50", "1.234,50 €". `null` for what is none. Money has two
 * decimals: three digits behind its only sign are thousands, whichever language has written them.
 */
export function readCopied(text: string, notation: Notation): Reading | null {
  // They would turn into digits: "½", "10²".
  if (/\p{No}/u.test(text)) return null
  const [, number, behind] = PARTS.exec(plainText(text)) ?? []
  if (!number || !isCurrency(tidy(behind!))) return null
  const thousands = notation.isCoin ? notation.thousands : number.replace(/\d/g, '')
  return readNumber(number, { ...notation, thousands })
}
