import type { TextKey } from '@/translation/message'
/** What is wrong with an e-mail address while it is typed into an identity form; `null` when nothing is. */
export function emailWarning(email: string): TextKey | null {
  if (!email) return null
  if (!email.includes('@')) return 'auth_email_at_missing'
  if (!email.slice(email.lastIndexOf('@')).includes('.')) return 'auth_email_dot_missing'
  return email.endsWith('.') ? 'auth_email_end_missing' : null
}
