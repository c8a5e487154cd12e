import { plainText } from '@/common/parsing/plain_text'

const MARGINS =
  /^[\s\u200b\u200e\u200f\u202a-\u202e\u2060-\u2069]+|[\s\u200b\u200e\u200f\u202a-\u202e\u2060-\u2069]+$/g

/**
 * Names of people and places. Keyboards end a suggested word with a blank, and copied texts bring blanks and marks that
 * nobody sees.
 */
export const trimmed = (text: string) => text.replace(MARGINS, '')

/** Accounts, numbers and the names of players. */
export const withoutBlanks = (text: string) => plainText(text).replace(/\s/g, '')
