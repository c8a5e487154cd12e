import { plainText } from '@/common/parsing/plain_text'
import { addressInCode } from '@/common/validators/check_address_utils'
import type { Filter } from '@/kernel/text_field'

const MARGINS =
  /^[\s\u200b\u200e\u200f\u202a-\u202e\u2060-\u2069]+|[\s\u200b\u200e\u200f\u202a-\u202e\u2060-\u2069]+$/g

/**
 * For names of people and places: removes spaces and invisible characters at both ends. Keyboards add them after a
 * suggested word, and copied texts contain them.
 */
export const trimmed = (text: string) => text.replace(MARGINS, '')

/** For searches and messages: like `trimmed()`, but also reduces the spaces between two words to one. */
export const wordsIn = (text: string) => trimmed(text).replace(/\s+/g, ' ')

/** For accounts, numbers and usernames: removes all spaces. */
export const withoutBlanks = (text: string) => plainText(text).replace(/\s/g, '')

/**
 * For cryptocurrency addresses: removes all spaces, and keeps only the address of a pasted or scanned payment link.
 * Typed text isn't read as a link: a half-typed address may already look complete.
 */
export const coinAddress: Filter = (next, _, { isTyped }) =>
  isTyped ? withoutBlanks(next) : addressInCode(withoutBlanks(next))

/**
 * For numbers of phones, accounts and documents: removes the signs that group the digits, as in "(917) 123-4567" and
 * "123.456.789-09". Texts that are no such number keep their signs.
 */
export function ungrouped(text: string) {
  const plain = withoutBlanks(text)
  const number = plain.replace(/[.,()/\p{Pd}]/gu, '')
  return /^[+a-z]?\d+$/i.test(number) ? number : plain
}

/**
 * For fields that accept a phone number or an e-mail address. Applies `ungrouped()` only to pasted texts: a typed
 * "12." may still become "12.ana@mail.com".
 */
export const anyAccount: Filter = (next, _, { text }) =>
  text.length > 1 ? ungrouped(next) : withoutBlanks(next)
