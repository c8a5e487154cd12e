import { readAddress } from './address'
import { isNative } from './native'

/** Web pages, and the apps that share links and take messages. */
const SCHEMES = ['http:', 'https:', 'mailto:', 'tel:', 'fb-messenger:', 'tg:', 'whatsapp:']

const isAllowed = (address: string) => SCHEMES.includes(readAddress(address)?.protocol ?? '')

/** Whether the system has an app for an address. A browser cannot tell, and hopes so. */
export async function canOpen(address: string): Promise<boolean> {
  if (!isAllowed(address)) return false
  if (!isNative) return true
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await AppLauncher.canOpenUrl({ url: address })).value
}

/** On Android, a page in a frame gets no new window of its own: the app's native side tells where it leads. */
export const openNewWindows = () =>
  addEventListener('newWindow', (event) => void openOutside((event as Event & { url: string }).url))

/** Opens an address in the device's browser, or in the app that its scheme belongs to. Tells whether it opened. */
export async function openOutside(address: string): Promise<boolean> {
  if (!isAllowed(address)) return false
  if (!isNative) {
    const opened = open(address, address.startsWith('http') ? '_blank' : '_self')
    // The page over there has no business with this one.
    if (opened) opened.opener = null
    return opened !== null
  }
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await AppLauncher.openUrl({ url: address })).completed
}
