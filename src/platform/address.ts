import { settings } from './settings'

/** Where something of the operator's lies, whose addresses may name no host. The package's own lies in its assets. */
export const onServer = (address: string) =>
  /^\/(?!\/|assets\/)/.test(address) ? settings.server + address : address

/** Null for what is no address. */
export function readAddress(text: string): URL | null {
  try {
    return new URL(text)
  } catch {
    return null
  }
}

/** Without the query: an address that logs the player in may serve only once. */
export function pageOf(address: string) {
  const { host, origin, pathname } = readAddress(address) ?? {}
  return host ? `${origin}${pathname}` : ''
}
