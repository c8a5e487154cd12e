import { readAddress } from './address'
import { isNative } from './native'

/** The addresses that may be opened outside the app: web pages, calls and messages. */
const SCHEMES = ['http:', 'https:', 'mailto:', 'tel:', 'fb-messenger:', 'tg:', 'whatsapp:']

const isAllowed = (address: string) => SCHEMES.includes(readAddress(address)?.protocol ?? '')

/**
 * Returns whether the device has an app for the address. Browsers can't find out, so they assume that there is one.
 */
export async function canOpen(address: string): Promise<boolean> {
  if (!isAllowed(address)) return false
  if (!isNative) return true
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await AppLauncher.canOpenUrl({ url: address })).value
}

/**
 * On Android, pages in frames can't open new windows. The app's native side reports their addresses instead, and they
 * are opened in the device's browser.
 */
export const openNewWindows = () =>
  addEventListener('newWindow', (event) => void openOutside((event as Event & { url: string }).url))

/**
 * Opens an address in the device's browser, or in the app that its scheme belongs to. Returns whether that worked.
 */
export async function openOutside(address: string): Promise<boolean> {
  if (!isAllowed(address)) return false
  if (!isNative) {
    const opened = open(address, address.startsWith('http') ? '_blank' : '_self')
    // Otherwise the opened page could control this one.
    if (opened) opened.opener = null
    return opened !== null
  }
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await AppLauncher.openUrl({ url: address })).completed
}
