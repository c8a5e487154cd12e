import type { Reader } from '@/kernel/record'

const EXTRA = String.raw`[\p{M}\p{Cf}\p{Emoji_Modifier}]`
/** No script puts more than eight marks on a letter, and no emoji is told more about one of its parts. */
const PILE = new RegExp(`(${EXTRA}{8})${EXTRA}+`, 'gu')
/** A message of the longest emoji only. */
const LONGEST = 1600
const BEGINNING = new RegExp(`^[^]{${LONGEST}}`, 'u')

/**
 * What people write, as far as a phone can show it. A single letter can carry thousands of marks, and counts as one
 * character: whoever sees it waits for seconds.
 */
export function saneText(text: string) {
  const plain = text.replace(PILE, '$1')
  return plain.length > LONGEST ? (BEGINNING.exec(plain)?.[0] ?? plain) : plain
}

/** For fields of records that hold the words or the name of another player: `username: sane(text)`. */
export const sane =
  <T>(read: Reader<T>): Reader<T> =>
  (json, key) => {
    const value = read(json, key)
    return typeof value === 'string' ? (saneText(value) as T) : value
  }
