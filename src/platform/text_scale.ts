import { isNative } from './native'

/** How much larger than normal the player has set the texts on his device; 1 is normal. */
export async function textScale(): Promise<number> {
  if (!isNative) return 1
  const { TextZoom } = await import('@capacitor/text-zoom')
  const { value } = await TextZoom.getPreferred()
  // Otherwise the web view would enlarge all texts as well, in addition to the app.
  await TextZoom.set({ value: 1 })
  return value
}
