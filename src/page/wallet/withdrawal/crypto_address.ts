import {
  bitcoinAddressRegex,
  ethereumAddressRegex,
  tronAddressRegex,
} from '@/common/validators/check_address_utils'

const CHECKS: Record<string, (address: string) => boolean> = {
  ETH: ethereumAddressRegex,
  BSC: ethereumAddressRegex,
  TRX: tronAddressRegex,
  BTC: bitcoinAddressRegex,
}

/** Whether an address may belong to a network; those of other networks are left to the server. */
export const fitsNetwork = (address: string, network: string) =>
  address !== '' && (CHECKS[network]?.(address) ?? true)
