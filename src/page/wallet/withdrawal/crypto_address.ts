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

/** Whether an address has the right format for a network. If `CHECKS` lacks the network, any address passes. */
export const fitsNetwork = (address: string, network: string) =>
  address !== '' && (CHECKS[network]?.(address) ?? true)
