import type { Filter } from '@/kernel/text_field'

const segments = new Intl.Segmenter()
const characters = (text: string) => Array.from(segments.segment(text), ({ segment }) => segment)

/** As a reader counts them: an emoji is one, however it is put together. */
export const countCharacters = (text: string) => characters(text).length

/** Takes no more characters once there are so many; of a longer text that is pasted, the first ones. */
export const atMost =
  (limit: number): Filter =>
  (next, before) => {
    const typed = characters(next)
    if (typed.length <= limit) return next
    return countCharacters(before) === limit ? before : typed.slice(0, limit).join('')
  }
