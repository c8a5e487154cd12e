/** Who can be meant by what follows the last "@" of a text. */
export function matchNames(text: string, names: readonly string[]) {
  const at = text.lastIndexOf('@')
  const typed = text.slice(at + 1).toLowerCase()
  return at < 0 ? [] : names.filter((name) => name.toLowerCase().startsWith(typed))
}

/** Writes the name in full behind the last "@". */
export const completeName = (text: string, name: string) =>
  `${text.slice(0, text.lastIndexOf('@') + 1)}${name} `
