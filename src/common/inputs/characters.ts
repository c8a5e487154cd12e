import { saneText } from '@/common/texts/sane_text'
import type { Filter } from '@/kernel/text_field'

const segments = new Intl.Segmenter()
const characters = (text: string) => Array.from(segments.segment(text), ({ segment }) => segment)

/** As a reader counts them: an emoji is one, however it is put together. */
export const countCharacters = (text: string) => characters(text).length

/** Of what is put in, it takes as many characters as there is room for, and only such as others can read. */
export const atMost =
  (limit: number): Filter =>
  (next, before, { text, at }) => {
    const tooMany = countCharacters(next) - limit
    if (tooMany <= 0) return saneText(next)
    const fitting = characters(text).slice(0, -tooMany).join('')
    const left = next.slice(0, at) + fitting + next.slice(at + text.length)
    return countCharacters(left) > limit ? before : saneText(left)
  }
