import type { CSSProperties } from 'vue'
import type { StyledPiece } from './sub_styles'

export interface EasyRichTextPattern {
  /** One or more regular expressions. Use `literal()` for plain texts. */
  target: string | readonly string[]
  style?: CSSProperties
}

interface Pattern extends EasyRichTextPattern {
  target: string
}

/** The source of a regular expression that matches exactly this text. */
export const literal = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')

/** Patterns with these letters also match inside words: Chinese has no spaces, and Arabic joins short words. */
const MATCHES_INSIDE_WORDS = /[\u4E00-\u9FA5\u0621-\u064A]/

/** Splits a text before and after each match. */
function processStrList(patterns: readonly Pattern[], text: string): string[] {
  const cuts = patterns
    .flatMap(({ target }) => {
      const source = MATCHES_INSIDE_WORDS.test(target) ? target : `(?<!\\w)(?:${target})(?!\\w)`
      return [...text.matchAll(new RegExp(source, 'gu'))]
    })
    .map((match) => [match.index, match.index + match[0].length] as const)
    .sort(([a], [b]) => a - b)
    .filter(([start], i, ranges) => !i || start >= ranges[i - 1]![1])
    .flat()
    .sort((a, b) => a - b)
  return [0, ...cuts].map((start, i) => text.slice(start, cuts[i]))
}

function getTextSpanList(
  patterns: readonly Pattern[],
  pieces: string[],
  around?: CSSProperties,
): StyledPiece[] {
  return pieces.flatMap((text) => {
    const pattern = patterns.findLast(({ target }) => new RegExp(`^(?:${target})$`).test(text))
    if (!pattern) return { text, style: around }
    const within = patterns.filter(
      (other) => other !== pattern && new RegExp(other.target).test(pattern.target),
    )
    return within.length
      ? getTextSpanList(within, processStrList(within, text), pattern.style)
      : { text, style: pattern.style }
  })
}

/** Splits a text into pieces with the styles of the matching patterns. Patterns also apply within other matches. */
export function stylePatterns(text: string, patterns: readonly EasyRichTextPattern[]) {
  const single = patterns.flatMap(({ target, style }) => [target].flat().map((target) => ({ target, style })))
  return getTextSpanList(single, processStrList(single, text)).filter((piece) => piece.text)
}
