import { isNative } from './native'

/** How much larger than usual the device shows texts. */
export async function textScale(): Promise<number> {
  if (!isNative) return 1
  const { TextZoom } = await import('@capacitor/text-zoom')
  const { value } = await TextZoom.getPreferred()
  // The web view would enlarge every text by itself, on top of the app.
  await TextZoom.set({ value: 1 })
  return value
}
