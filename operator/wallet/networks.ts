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

/** An address that carries its own checksum; the first byte tells the chain. */
function written(version: number, hash: Uint8Array) {
  const payload = Buffer.from([version, ...hash])
  const bytes = Buffer.concat([payload, checksumOf(payload)])
  let text = ''
  for (let rest = BigInt(`0x${bytes.toString('hex')}`); rest; rest /= 58n)
    text = BASE58[Number(rest % 58n)] + text
  return '1'.repeat(bytes.findIndex((byte) => byte > 0)) + text
}

function isWritten(address: string, versions: number[]) {
  if (!/^[1-9A-HJ-NP-Za-km-z]{25,36}$/.test(address)) return false
  const value = [...address].reduce((sum, letter) => sum * 58n + BigInt(BASE58.indexOf(letter)), 0n)
  const hex = value.toString(16).padStart(50, '0')
  const bytes = Buffer.from(hex, 'hex')
  const payload = bytes.subarray(0, 21)
  return hex.length === 50 && versions.includes(payload[0]!) && checksumOf(payload).equals(bytes.subarray(21))
}

const TRON_VERSION = 0x41

/** Whether coins that are sent to this address on this network reach anybody. */
export function isAddress(network: string, address: string) {
  if (network === 'TRX') return isWritten(address, [TRON_VERSION])
  if (network === 'BTC') return /^bc1[02-9ac-hj-np-z]{11,71}$/.test(address) || isWritten(address, [0, 5])
  return /^0x[0-9a-fA-F]{40}$/.test(address)
}

/** The player's own deposit address for a coin on a network. */
export function addressOf(player: Player, coin: string, network: string) {
  const hash = sha256(Buffer.from(`${player.id} ${coin} ${network}`)).subarray(0, 20)
  if (network === 'TRX') return written(TRON_VERSION, hash)
  return network === 'BTC' ? written(0, hash) : `0x${hash.toString('hex')}`
}
