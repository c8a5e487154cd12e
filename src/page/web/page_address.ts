import { readAddress } from '@/platform/address'
import { isNative } from '@/platform/native'
import { session } from '@/session/session'

/** What a web view loads: an address as it is, a whole document as one of its own, a bare host as a web address. */
export function pageAddress(url: string): string {
  if (/^(<html|<!DOCTYPE|<!doctype)/.test(url))
    return `data:text/html;charset=utf-8,${encodeURIComponent(url)}`
  // Android opens nothing that is not encrypted.
  return /^https?:\/\//.test(url) ? url : `${isNative ? 'https' : 'http'}://${url}`
}

/** Whether an address lies on the operator's own site, which may know who the player is. */
export function isOnSite(address: string): boolean {
  const [page, site] = [readAddress(address), readAddress(session.site.showDomain ?? '')]
  if (!page || !site) return false
  return page.host === site.host && (page.protocol === 'https:' || page.protocol === site.protocol)
}

/** The site takes the first value of a name: one that a link brings would overrule what the app adds. */
export function withoutValues(address: string, names: readonly string[]): string {
  const [path, ...query] = address.split('?')
  const isOther = (pair: string) =>
    [...new URLSearchParams(pair).keys()].every((name) => !names.includes(name.trim().toLowerCase()))
  return `${path}?${query.join('?').split('&').filter(isOther).join('&')}`
}

/** For the log: the query can tell secrets. */
export const withoutQuery = (address: string) => address.replace(/^data:.*/s, 'data:').replace(/[?#].*/s, '')
