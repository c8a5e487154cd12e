const isDigit = (code: number) => /\p{Nd}/u.test(String.fromCodePoint(code))

function latinDigit(digit: string) {
  // In Unicode, the digits of a script start at a code whose last hexadecimal digit is 0 or 6.
  const code = digit.codePointAt(0)!
  const row = code - (code % 16)
  return String(code - (isDigit(row) ? row : row + 6))
}

/**
 * Converts digits and letters of other keyboards ("٣", "３") to Latin ones, and removes invisible characters, which
 * copied phone numbers often have.
 */
export const plainText = (text: string) =>
  text
    .normalize('NFKC')
    .replace(/[\p{Cf}\p{Variation_Selector}]/gu, '')
    .replace(/\p{Nd}/gu, latinDigit)
