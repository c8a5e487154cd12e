import type { Reader } from '@/kernel/record'

const EXTRA = String.raw`[\p{M}\p{Cf}\p{Emoji_Modifier}]`
/** More than eight marks in a row on one letter or emoji. No language and no real emoji has that many. */
const PILE = new RegExp(`(${EXTRA}{8})${EXTRA}+`, 'gu')
/** How many characters are kept: enough for a message that consists of the longest emojis only. */
const MAX_LENGTH = 1600
const BEGINNING = new RegExp(`^[^]{${MAX_LENGTH}}`, 'u')

/** Shortens texts that would freeze a phone: one letter can carry thousands of marks, which take seconds to draw. */
export function saneText(text: string) {
  const plain = text.replace(PILE, '$1')
  return plain.length > MAX_LENGTH ? (BEGINNING.exec(plain)?.[0] ?? plain) : plain
}

/** Applies `saneText()` to a record's field. Use it for names and texts of other players: `username: sane(text)`. */
export const sane =
  <T>(read: Reader<T>): Reader<T> =>
  (json, key) => {
    const value = read(json, key)
    return typeof value === 'string' ? (saneText(value) as T) : value
  }
