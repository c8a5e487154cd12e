import { shallowReactive, shallowRef } from 'vue'
import { documents } from '@/platform/files'

/** Addresses of the assets that a hot update has replaced, by asset key. */
const replaced = shallowRef<ReadonlyMap<string, string>>(new Map())

/** The address of an asset as the package holds it. Every built-in picture is a drawing, whatever its key says. */
export const builtInAssetUrl = (key: string) =>
  `/${key
    .replace(/^\/+/, '')
    // Two keys name one drawing.
    .replace('images/personal_center/money/common_coin.', 'common/default_coin.')
    .replace('images/personal_center/money/', 'coin/')
    .replace(/^(assets\/.+)\.(png|jpe?g|gif|webp)$/, '$1.svg')}`

/** Marks behind the addresses of built-in pictures: a browser keeps to what has failed until the address is a new one. */
const marks = shallowReactive(new Map<string, string>())

/** Views that show it follow at once. */
export const renewAddress = (path: string) => marks.set(path, `${marks.get(path) ?? ''}#`)

/** Where to find an asset by its key ("assets/…"): its hot-updated copy when there is one. */
export function assetUrl(key: string) {
  const path = builtInAssetUrl(key)
  return replaced.value.get(key) ?? path + (marks.get(path) ?? '')
}

async function filesBelow(folder: string): Promise<string[]> {
  const entries = await documents.list(folder)
  const paths = await Promise.all(
    entries.map(({ name, isFolder }) => (isFolder ? filesBelow(`${folder}/${name}`) : [`${folder}/${name}`])),
  )
  return paths.flat()
}

/**
 * Looks anew which assets have a hot-updated copy; views that show one follow at once.
 * Called at the start, and whenever the folder of copies was unpacked or removed.
 */
export async function renewReplacedAssets() {
  // A version of its own, so that no cache answers with the copy before.
  const version = `?${Date.now()}`
  const copies = new Map<string, string>()
  for (const key of await filesBelow('assets')) {
    const address = await documents.address(key)
    copies.set(key, address.startsWith('blob:') ? address : address + version)
  }
  const before = replaced.value
  replaced.value = copies
  for (const address of before.values()) URL.revokeObjectURL(address)
}
