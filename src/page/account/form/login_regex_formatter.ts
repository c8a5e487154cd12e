import type { Filter } from '@/kernel/text_field'

/**
 * Undoes an edit if the new text doesn't match `pattern`; an empty text is always allowed. When a text is pasted, or
 * inserted as a whole by the keyboard, the blanks around it are removed first.
 */
export function LoginRegexFormatter(pattern: string): Filter {
  const regex = new RegExp(pattern)
  return (next, _, { isTyped, text: added }) => {
    const text = isTyped && added.length === 1 ? next : next.trim()
    return text === '' || regex.test(text) ? text : null
  }
}

export const noWhiteSpace = LoginRegexFormatter(String.raw`^(\S)*$`)
