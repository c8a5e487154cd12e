import type { CSSProperties } from 'vue'

/** A piece of a text in a style of its own, or in the style around it. */
export interface StyledPiece {
  text: string
  style?: CSSProperties
}

/** Cuts out the given substrings. Each is looked for after the last one found, so the order of the pairs decides. */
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
