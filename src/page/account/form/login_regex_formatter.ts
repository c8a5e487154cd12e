import type { Filter } from '@/kernel/text_field'

/**
 * Refuses an edit that leaves a text without a match; a field can always be emptied. Copied blanks don't count, nor those
 * around a text that the keyboard puts in whole.
 */
export function LoginRegexFormatter(pattern: string): Filter {
  const regex = new RegExp(pattern)
  return (next, _, { isTyped, text: added }) => {
    const text = isTyped && added.length === 1 ? next : next.trim()
    return text === '' || regex.test(text) ? text : null
  }
}

export const noWhiteSpace = LoginRegexFormatter(String.raw`^(\S)*$`)
