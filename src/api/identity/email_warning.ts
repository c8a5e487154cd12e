import type { TextKey } from '@/translation/message'
/** The warning for an e-mail address that is being typed into an identity form; `null` if it looks right so far. */
export function emailWarning(email: string): TextKey | null {
  if (!email) return null
  if (!email.includes('@')) return 'auth_email_at_missing'
  if (!email.slice(email.lastIndexOf('@')).includes('.')) return 'auth_email_dot_missing'
  return email.endsWith('.') ? 'auth_email_end_missing' : null
}
