import { settings } from './settings'

/**
 * Adds the operator's server to an address without a host. The addresses of the app's own files, which start with
 * `/assets/`, are returned unchanged.
 */
export const onServer = (address: string) =>
  /^\/(?!\/|assets\/)/.test(address) ? settings.server + address : address

/** Parses an address; `null` if it isn't valid. */
export function readAddress(text: string): URL | null {
  try {
    return new URL(text)
  } catch {
    return null
  }
}

/** The address without its query, which may contain a login; empty if the address isn't valid. */
export function pageOf(address: string) {
  const { host, origin, pathname } = readAddress(address) ?? {}
  return host ? `${origin}${pathname}` : ''
}
