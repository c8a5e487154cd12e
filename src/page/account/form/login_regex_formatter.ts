import type { Filter } from '@/kernel/text_field'

/**
 * Undoes edits after which the text doesn't match `pattern`, unless it is empty then. Blanks around a text are
 * removed if it was pasted, or put in as a whole by the keyboard.
 */
export function LoginRegexFormatter(pattern: string): Filter {
  const regex = new RegExp(pattern)
  return (next, _, { isTyped, text: added }) => {
    const text = isTyped && added.length === 1 ? next : next.trim()
    return text === '' || regex.test(text) ? text : null
  }
}

export const noWhiteSpace = LoginRegexFormatter(String.raw`^(\S)*$`)
