const isDigit = (code: number) => /\p{Nd}/u.test(String.fromCodePoint(code))

function latinDigit(digit: string) {
  // The ten digits of a script begin at a code that ends in 0 or, in hexadecimal, in 6.
  const code = digit.codePointAt(0)!
  const row = code - (code % 16)
  return String(code - (isDigit(row) ? row : row + 6))
}

/**
 * A typed or copied text as servers read it: digits and letters of other keyboards ("٣", "３") become Latin ones, and
 * the invisible marks that surround copied phone numbers go.
 */
export const plainText = (text: string) =>
  text
    .normalize('NFKC')
    .replace(/[\p{Cf}\p{Variation_Selector}]/gu, '')
    .replace(/\p{Nd}/gu, latinDigit)
