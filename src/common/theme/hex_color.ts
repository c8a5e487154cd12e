/** Converts "#45C698", or "8045C698" with the opacity first, to a CSS colour. The "#" may be missing. */
export const HexColor = (hex: string): string => {
  const digits = hex.replaceAll('#', '')
  return css(digits.length === 6 ? `FF${digits}` : digits, hex)
}

/** Like `HexColor()`, but the first character is always taken for the "#". */
export const hexToColor = (hex: string): string => css((hex.length === 7 ? 'FF' : '') + hex.slice(1), hex)

function css(argb: string, hex: string) {
  if (!/^[\da-f]+$/i.test(argb)) throw new SyntaxError(`"${hex}" is no colour`)
  const digits = argb.padStart(8, '0').slice(-8).toLowerCase()
  return `#${digits.slice(2)}${digits.slice(0, 2)}`
}
