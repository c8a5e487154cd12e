import { readAddress } from '@/platform/address'
import { isNative } from '@/platform/native'
import { session } from '@/session/session'

/** The address that a web view loads. `url` may also be a whole HTML document, or an address without "https://". */
export function pageAddress(url: string): string {
  if (/^(<html|<!DOCTYPE|<!doctype)/.test(url))
    return `data:text/html;charset=utf-8,${encodeURIComponent(url)}`
  // Android opens only encrypted addresses.
  return /^https?:\/\//.test(url) ? url : `${isNative ? 'https' : 'http'}://${url}`
}

/** Whether an address belongs to the operator's website. Only then may it get the player's token. */
export function isOnSite(address: string): boolean {
  const [page, site] = [readAddress(address), readAddress(session.site.showDomain ?? '')]
  if (!page || !site) return false
  return page.host === site.host && (page.protocol === 'https:' || page.protocol === site.protocol)
}

/** Removes the parameters `names` from a link. Otherwise, the website would ignore the values that the app appends. */
export function withoutValues(address: string, names: readonly string[]): string {
  const [path, ...query] = address.split('?')
  const isOther = (pair: string) =>
    [...new URLSearchParams(pair).keys()].every((name) => !names.includes(name.trim().toLowerCase()))
  return `${path}?${query.join('?').split('&').filter(isOther).join('&')}`
}

/** Shortens an address for the log, because its query may contain secrets. */
export const withoutQuery = (address: string) => address.replace(/^data:.*/s, 'data:').replace(/[?#].*/s, '')
