import { plainText } from '@/common/parsing/plain_text'
import type { Filter } from '@/kernel/text_field'

const MARGINS =
  /^[\s\u200b\u200e\u200f\u202a-\u202e\u2060-\u2069]+|[\s\u200b\u200e\u200f\u202a-\u202e\u2060-\u2069]+$/g

/**
 * Names of people and places. Keyboards end a suggested word with a blank, and copied texts bring blanks and marks that
 * nobody sees.
 */
export const trimmed = (text: string) => text.replace(MARGINS, '')

/** Words to look for or to say: only one blank stands between two of them. */
export const wordsIn = (text: string) => trimmed(text).replace(/\s+/g, ' ')

/** Accounts, numbers and the names of players. */
export const withoutBlanks = (text: string) => plainText(text).replace(/\s/g, '')

/**
 * Numbers of phones, accounts and documents, which people write in groups: "(917) 123-4567", "123.456.789-09". A text that
 * is no such number keeps its signs.
 */
export function ungrouped(text: string) {
  const plain = withoutBlanks(text)
  const number = plain.replace(/[.,()/\p{Pd}]/gu, '')
  return /^[+a-z]?\d+$/i.test(number) ? number : plain
}

/** Where an e-mail address may be typed as well: "12.ana@mail.com" begins like a number. */
export const anyAccount: Filter = (next, _, { text }) =>
  text.length > 1 ? ungrouped(next) : withoutBlanks(next)
