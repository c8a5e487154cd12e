import { saneText } from '@/common/texts/sane_text'
import type { Filter } from '@/kernel/text_field'

const segments = new Intl.Segmenter()
const characters = (text: string) => Array.from(segments.segment(text), ({ segment }) => segment)

/** Counts the characters that a reader sees: an emoji is one, even if it consists of several code points. */
export const countCharacters = (text: string) => characters(text).length

/** A filter that limits a text to `limit` characters, and removes piles of marks on one letter with `saneText()`. */
export const atMost =
  (limit: number): Filter =>
  (next, before, { text, at }) => {
    const tooMany = countCharacters(next) - limit
    if (tooMany <= 0) return saneText(next)
    const fitting = characters(text).slice(0, -tooMany).join('')
    const left = next.slice(0, at) + fitting + next.slice(at + text.length)
    return countCharacters(left) > limit ? before : saneText(left)
  }
