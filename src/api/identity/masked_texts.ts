/** "9171234567" as "917***4567". */
export function obfuscatePhoneNumber(text: string): string {
  if (text.length > 4) return hideThree(text)
  return text && `${text[0]}***${text.at(-1)}`
}

/** "john.smith@mail.com" as "john***@mail.com". */
export function obfuscateEmail(text: string): string {
  if (!text.includes('@') || !text.includes('.')) return text
  const at = text.indexOf('@')
  return `${text.slice(0, Math.min(at, 4))}***${text.slice(at)}`
}

/** "AB123456" as "AB***456". */
export const obfuscateString = (text: string) => (text.length < 2 ? text : hideThree(text))

/** "9171234567" as "91***67", as the account's form hides what cannot be changed there. */
export const hideMostOfPhone = (text: string) =>
  text.length > 4 ? `${text.slice(0, 2)}***${text.slice(-2)}` : text
export const hideMostOfEmail = (text: string) => text.replace(/^([^@]{0,4})[^@]*(?=@)/, '$1***')

function hideThree(text: string) {
  const from = Math.max(0, Math.trunc((text.length - 3) / 2))
  return `${text.slice(0, from)}***${text.slice(from + 3)}`
}

/**
 * What a field stands for that may still show the mask of `original`. A mask that the player has changed stands for
 * nothing: `null`.
 */
export function wholeText(shown: string, original: string, masked: string): string | null {
  if (original && shown === masked) return original
  return shown.includes('*') ? null : shown
}
