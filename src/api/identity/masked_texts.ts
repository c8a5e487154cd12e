/** Masks "9171234567" as "917***4567". */
export function obfuscatePhoneNumber(text: string): string {
  if (text.length > 4) return hideThree(text)
  return text && `${text[0]}***${text.at(-1)}`
}

/** Masks "john.smith@mail.com" as "john***@mail.com". */
export function obfuscateEmail(text: string): string {
  if (!text.includes('@') || !text.includes('.')) return text
  const at = text.indexOf('@')
  return `${text.slice(0, Math.min(at, 4))}***${text.slice(at)}`
}

/** Masks "AB123456" as "AB***456". */
export const obfuscateString = (text: string) => (text.length < 2 ? text : hideThree(text))

/** Masks "9171234567" as "91***67", for contacts that the account's form shows but doesn't let the player change. */
export const hideMostOfPhone = (text: string) =>
  text.length > 4 ? `${text.slice(0, 2)}***${text.slice(-2)}` : text
export const hideMostOfEmail = (text: string) => text.replace(/^([^@]{0,4})[^@]*(?=@)/, '$1***')

function hideThree(text: string) {
  const from = Math.max(0, Math.trunc((text.length - 3) / 2))
  return `${text.slice(0, from)}***${text.slice(from + 3)}`
}

/**
 * The text behind a masked field. If the player hasn't changed the field, that is `original`, else the text that he
 * has typed. Returns `null` if he has changed only a part of the mask ("918***4567").
 */
export function wholeText(shown: string, original: string, masked: string): string | null {
  if (original && shown === masked) return original
  return shown.includes('*') ? null : shown
}
