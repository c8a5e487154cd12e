/** What is wrong with an e-mail address while it is typed into an identity form; `null` when nothing is. */
export function emailWarning(email: string): string | null {
  if (!email) return null
  if (!email.includes('@')) return 'Missing "@" symbol'
  if (!email.includes('.')) return 'Missing "." symbol'
  return email.endsWith('.') ? 'Invalid format, there must be characters after "."' : null
}
