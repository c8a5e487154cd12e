import { onServer, readAddress } from '@/platform/address'

const known = new Map<string, string>()

function find(headImg: string) {
  if (/^assets\/(?!.*\.\.)/.test(headImg)) return headImg
  const address = readAddress(onServer(headImg))
  return address?.protocol.startsWith('http') ? address.href : ''
}

/**
 * The address of a player's picture. Players can set it themselves, so it must be on the web or built into the app,
 * never a file of the device.
 */
export function portraitAddress(headImg: string) {
  let address = known.get(headImg)
  if (address === undefined) known.set(headImg, (address = find(headImg)))
  return address
}
