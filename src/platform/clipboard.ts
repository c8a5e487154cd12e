import { isNative } from './native'

/** Copies a text to the clipboard. Throws if the player or the system refuses. */
export async function writeClipboard(text: string): Promise<void> {
  // The plugin would do the same in a browser, but it can't be loaded offline.
  if (!isNative) return navigator.clipboard.writeText(text)
  const { Clipboard } = await import('@capacitor/clipboard')
  await Clipboard.write({ string: text })
}
