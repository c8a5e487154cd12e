/** Turns "johnny@mail.com" into "john***@mail.com". */
export function maskEmail(text: string): string {
  return text.length > 5 ? text.replace(/(.{1,4}).*@/g, '$1***@') : text
}

/** Turns "09171234567" into "09***567". */
export function maskMobile(text: string): string {
  return text.length > 5 ? `${text.slice(0, 2)}***${text.slice(-3)}` : text
}

/** Hides the middle of a name: 2 characters, or 4 if the name has 6 or more. */
export function maskUserName(text: string): string {
  if (text.length < 4) return text && `${text[0]}**`
  const middle = Math.floor(text.length / 2)
  const hidden = text.length < 6 ? 1 : 2
  return `${text.slice(0, middle - hidden)}**${text.slice(middle + hidden)}`
}
