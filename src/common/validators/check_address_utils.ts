import { InputValidator } from '../parsing/input_validator'

// These look at the form of an address; whether it exists is for the server to say.
export const bitcoinAddressRegex = (text: string) =>
  /^(bc1[a-zA-HJ-NP-Z0-9]{6,}|[13][a-km-zA-HJ-NP-Z1-9]{25,34})$/.test(text)
export const tronAddressRegex = (text: string) => /^T[a-zA-Z0-9]{33}$/.test(text)
export const ethereumAddressRegex = (text: string) => /^0x[0-9a-fA-F]{40}$/.test(text)

const LONGEST_ACCOUNT = 25

/** What is wrong with a bank account to withdraw to; `null` for a good one. */
export function withdrawAccountValidator(text: string): string | null {
  if (!text) return 'Please enter a value'
  if (!InputValidator.pureNumberRegex.test(text)) return 'Withdrawal account should only contain numbers'
  return text.length > LONGEST_ACCOUNT ? 'Withdrawal account exceeds maximum length' : null
}
