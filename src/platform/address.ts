import { settings } from './settings'

/**
 * Adds the operator's server to an address without a host. Files of the app itself, below `/assets/`, stay as they
 * are.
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
