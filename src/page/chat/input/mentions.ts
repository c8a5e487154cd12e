/** The names that begin with the text after the last "@". */
export function matchNames(text: string, names: readonly string[]) {
  const at = text.lastIndexOf('@')
  const typed = text.slice(at + 1).toLowerCase()
  return at < 0 ? [] : names.filter((name) => name.toLowerCase().startsWith(typed))
}

/** Replaces the text after the last "@" with a full name. */
export const completeName = (text: string, name: string) =>
  `${text.slice(0, text.lastIndexOf('@') + 1)}${name} `
