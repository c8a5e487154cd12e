import { randomInt } from 'node:crypto'
import { Refusal } from '../core'

const VALID = 5 * 60_000

const sent = new Map<string, { code: string; until: number }>()

/** How an address is written: a phone number after its area. */
export const phone = (mobileArea: string, mobile: string) => `+${mobileArea.replace('+', '')} ${mobile}`

/** "Sends" a one-time code: it stands on the operator's console, and `GET /operator/codes` tells it. */
export function sendCode(address: string) {
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  // The newest comes last.
  sent.delete(address)
  sent.set(address, { code, until: Date.now() + VALID })
  console.log(`operator: the code for ${address} is ${code}`)
}

/**
 * Spends the code that was sent to this address; refuses another one, and one that is too old. A code that confirms a
 * new address is kept: the withdrawal that has asked for it carries it again.
 */
export function checkCode(address: string, code: unknown, { isKept = false } = {}) {
  const last = sent.get(address)
  if (!last || last.code !== String(code) || last.until < Date.now())
    throw new Refusal(10010010, 'The code is wrong or has expired')
  if (!isKept) sent.delete(address)
}

/** The last code sent to an e-mail address or a phone number, with or without its area. */
export function lastCode(account: string) {
  const wanted = account.replace(/^\+/, '').toLowerCase()
  return [...sent].findLast(([address]) => address.endsWith(wanted))?.[1].code ?? null
}
