import type { TextKey } from '@/translation/message'
import { InputValidator } from '../parsing/input_validator'

// These functions only check the form of an address, not whether it exists.
export const bitcoinAddressRegex = (text: string) =>
  /^(bc1[a-zA-HJ-NP-Z0-9]{6,}|[13][a-km-zA-HJ-NP-Z1-9]{25,34})$/.test(text)
export const tronAddressRegex = (text: string) => /^T[a-zA-Z0-9]{33}$/.test(text)
export const ethereumAddressRegex = (text: string) => /^0x[0-9a-fA-F]{40}$/.test(text)

const CHECKS = [bitcoinAddressRegex, tronAddressRegex, ethereumAddressRegex]

/**
 * The address in a scanned code, which may be a link such as "bitcoin:bc1…?amount=0.1". Other texts are returned
 * unchanged: some coins need more from their link than the address.
 */
export function addressInCode(code: string): string {
  const plain = /^(?:(?:bitcoin|ethereum|tron):)?(?:pay-)?([^@/?]+)(?:@\d+)?(?:\?.*)?$/i.exec(code)
  // A link for tokens begins with the address of a contract. Coins sent there would be lost. The recipient follows.
  const forTokens = /^ethereum:.*\/transfer\?(?:.*&)?address=([^&]+)/i.exec(code)
  const [, written = ''] = plain ?? forTokens ?? []
  // Some QR codes contain the address in capitals, which makes them smaller. Small letters mean the same address.
  const address = /^BC1[A-Z\d]+$/.test(written) ? written.toLowerCase() : written
  return CHECKS.some((isAddress) => isAddress(address)) ? address : code
}

const LONGEST_ACCOUNT = 25

/** Returns what is wrong with a bank account for withdrawals; `null` if it is valid. */
export function withdrawAccountValidator(text: string): TextKey | null {
  if (!text) return 'auth_required'
  if (!InputValidator.pureNumberRegex.test(text)) return 'wallet_account_digits'
  return text.length > LONGEST_ACCOUNT ? 'wallet_account_too_long' : null
}
