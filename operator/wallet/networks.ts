/*
 * Lists the networks of each coin, checks addresses and derives the deposit addresses of players.
 * `encodeAddress` and `isEncoded` are two halves of one format and must change together: a version
 * byte, 20 bytes of hash and 4 bytes of checksum, written as one large number in Base58.
 */
import { createHash } from 'node:crypto'
import type { Player } from '../players'

export interface Network {
  code: string
  name: string
  fullName: string
  confirmations: number
}

const TRX: Network = { code: 'TRX', name: 'TRC20', fullName: 'TRON', confirmations: 20 }
const ETH: Network = { code: 'ETH', name: 'ERC20', fullName: 'Ethereum', confirmations: 12 }
const BSC: Network = { code: 'BSC', name: 'BEP20', fullName: 'BNB Smart Chain', confirmations: 15 }
const BTC: Network = { code: 'BTC', name: 'BTC', fullName: 'Bitcoin', confirmations: 2 }

const BY_COIN: Record<string, Network[]> = { USDT: [TRX, ETH, BSC], BTC: [BTC], ETH: [ETH], TRX: [TRX] }
export const networksOf = (coin: string) => BY_COIN[coin] ?? []

const sha256 = (data: Uint8Array) => createHash('sha256').update(data).digest()

const BASE58 = '123456789ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz'
const checksumOf = (payload: Uint8Array) => sha256(sha256(payload)).subarray(0, 4)

/** Writes an address in Base58 with a checksum. Its first byte names the blockchain. */
function encodeAddress(version: number, hash: Uint8Array) {
  const payload = Buffer.from([version, ...hash])
  const bytes = Buffer.concat([payload, checksumOf(payload)])
  let text = ''
  for (let rest = BigInt(`0x${bytes.toString('hex')}`); rest; rest /= 58n)
    text = BASE58[Number(rest % 58n)] + text
  // Leading zero bytes vanish in the number, so each is written as a 1. That is why Bitcoin
  // addresses with version 0 start with 1.
  return '1'.repeat(bytes.findIndex((byte) => byte > 0)) + text
}

function isEncoded(address: string, versions: number[]) {
  if (!/^[1-9A-HJ-NP-Za-km-z]{25,36}$/.test(address)) return false
  const value = [...address].reduce((sum, letter) => sum * 58n + BigInt(BASE58.indexOf(letter)), 0n)
  // Padding to 50 hex digits, which are 25 bytes, brings back the leading zeros. A larger number
  // stays longer and fails the length check below.
  const hex = value.toString(16).padStart(50, '0')
  const bytes = Buffer.from(hex, 'hex')
  const payload = bytes.subarray(0, 21)
  return hex.length === 50 && versions.includes(payload[0]!) && checksumOf(payload).equals(bytes.subarray(21))
}

const TRON_VERSION = 0x41

/** Whether an address is valid in a network. */
export function isAddress(network: string, address: string) {
  if (network === 'TRX') return isEncoded(address, [TRON_VERSION])
  if (network === 'BTC') return /^bc1[02-9ac-hj-np-z]{11,71}$/.test(address) || isEncoded(address, [0, 5])
  // Any network other than TRX and BTC ends up here, so one with another address format needs its
  // own branch above.
  return /^0x[0-9a-fA-F]{40}$/.test(address)
}

/** The player's own deposit address for a coin on a network. */
export function addressOf(player: Player, coin: string, network: string) {
  // The same player, coin and network give the same address each time, so nothing has to be
  // stored. Changing this text would change the addresses of all players.
  const hash = sha256(Buffer.from(`${player.id} ${coin} ${network}`)).subarray(0, 20)
  if (network === 'TRX') return encodeAddress(TRON_VERSION, hash)
  return network === 'BTC' ? encodeAddress(0, hash) : `0x${hash.toString('hex')}`
}
