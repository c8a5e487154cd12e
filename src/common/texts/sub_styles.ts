import type { CSSProperties } from 'vue'

/** A piece of a text. Without a `style`, it looks like the rest. */
export interface StyledPiece {
  text: string
  style?: CSSProperties
}

/** Splits a text into pieces and styles the given substrings, which have to be in the order of the text. */
export function styleSubstrings(text: string, subStyles: readonly (readonly [string, CSSProperties])[]) {
  const pieces: StyledPiece[] = []
  let end = 0
  for (const [substring, style] of subStyles) {
    if (!substring) continue
    for (let at; (at = text.indexOf(substring, end)) >= 0; end = at + substring.length) {
      pieces.push({ text: text.slice(end, at) }, { text: substring, style })
    }
  }
  return [...pieces, { text: text.slice(end) }].filter((piece) => piece.text)
}
