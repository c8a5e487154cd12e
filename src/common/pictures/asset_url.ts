import { shallowReactive, shallowRef } from 'vue'
import { documents } from '@/platform/files'

/** The new addresses of the assets that a downloaded update has replaced, by asset key. */
const replaced = shallowRef<ReadonlyMap<string, string>>(new Map())

/** The address of an asset that is built into the app. Pictures are SVG files, even if the key ends in ".png". */
export const builtInAssetUrl = (key: string) =>
  `/${key
    .replace(/^\/+/, '')
    // These two asset keys mean the same picture.
    .replace('images/personal_center/money/common_coin.', 'common/default_coin.')
    .replace('images/personal_center/money/', 'coin/')
    .replace(/^(assets\/.+)\.(png|jpe?g|gif|webp)$/, '$1.svg')}`

/** For each picture that failed to load, a text to add to its address: a browser only retries a new address. */
const marks = shallowReactive(new Map<string, string>())

/** Changes the address of a picture, so that all views that show it load it again. */
export const renewAddress = (path: string) => marks.set(path, `${marks.get(path) ?? ''}#`)

/** Returns the address of an asset by its key ("assets/…"). A downloaded update may have replaced the asset. */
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
 * Finds the assets that a downloaded update has replaced, and updates all views that show them. Call this at the
 * start of the app, and after the folder with the copies has changed.
 */
export async function renewReplacedAssets() {
  // Makes the addresses new, so that no cache returns the previous copies.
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
