import { readAddress } from '@/platform/address'
import { settings } from '@/platform/settings'

/** Where a player's picture lies. He may have set it himself: it comes from the net or the package, never from the device. */
export function portraitAddress(headImg: string) {
  if (/^assets\/(?!.*\.\.)/.test(headImg)) return headImg
  const address = readAddress(headImg) ?? readAddress(settings.server + headImg)
  return address?.protocol.startsWith('http') ? address.href : ''
}
