import { onServer, readAddress } from '@/platform/address'

const known = new Map<string, string>()

function find(headImg: string) {
  if (/^assets\/(?!.*\.\.)/.test(headImg)) return headImg
  const address = readAddress(onServer(headImg))
  return address?.protocol.startsWith('http') ? address.href : ''
}

/**
 * Where a player's picture lies. He may have set it himself: it comes from the net or the package, never from the
 * device.
 */
export function portraitAddress(headImg: string) {
  let address = known.get(headImg)
  if (address === undefined) known.set(headImg, (address = find(headImg)))
  return address
}
