import { isNative } from './native'

/** Fails when the player or the system refuses. */
export async function writeClipboard(text: string): Promise<void> {
  // The plug-in would do the same in a browser, but it can't be fetched offline.
  if (!isNative) return navigator.clipboard.writeText(text)
  const { Clipboard } = await import('@capacitor/clipboard')
  await Clipboard.write({ string: text })
}
