import { randomInt } from 'node:crypto'
import { Refusal } from '../core'

const VALID = 5 * 60_000

const sent = new Map<string, { code: string; until: number }>()

/** A phone number with its country code, "+63 9171234567". Codes for phones are stored under it. */
export const phone = (mobileArea: string, mobile: string) => `+${mobileArea.replace('+', '')} ${mobile}`

/** "Sends" a one-time code: prints it on the console. Tests read it at `GET /operator/codes`. */
export function sendCode(address: string) {
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  // Deleted first, so that the newest code is last in the map.
  sent.delete(address)
  sent.set(address, { code, until: Date.now() + VALID })
  console.log(`operator: the code for ${address} is ${code}`)
}

/**
 * Refuses a wrong or expired code. Each code works once. With `isKept` it works again: the app sends the code for a
 * new address a second time, with the withdrawal.
 */
export function checkCode(address: string, code: unknown, { isKept = false } = {}) {
  const last = sent.get(address)
  if (!last || last.code !== String(code) || last.until < Date.now())
    throw new Refusal(10010010, 'The code is wrong or has expired')
  if (!isKept) sent.delete(address)
}

/** The last code sent to an e-mail address or a phone number, with or without the country code. */
export function lastCode(account: string) {
  const wanted = account.replace(/^\+/, '').toLowerCase()
  return [...sent].findLast(([address]) => address.endsWith(wanted))?.[1].code ?? null
}
