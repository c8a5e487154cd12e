import type { Filter } from '@/kernel/text_field'

/** Refuses an edit that leaves a text without a match; a field can always be emptied. */
export function LoginRegexFormatter(pattern: string): Filter {
  const regex = new RegExp(pattern)
  return (next) => (next === '' || regex.test(next) ? next : null)
}

export const noWhiteSpace = LoginRegexFormatter(String.raw`^(\S)*$`)
