/*
 * Keeps plain, unencrypted preferences behind the `Store` interface, in `localStorage` in a
 * browser and in the Preferences plugin on Android. The choice is made once, when the module
 * loads.
 */
import { isNative } from './native'

/** Stores texts by key on the device. */
export interface Store {
  all(): Promise<Map<string, string>>
  set(key: string, text: string): Promise<void>
  remove(key: string): Promise<void>
}

const PREFIX = 'kelvo.'

const browserPreferences: Store = {
  async all() {
    // `localStorage` is shared by the whole origin, so foreign keys are skipped. The prefix is cut
    // off again: `kelvo.device` is returned as `device`.
    const own = Object.keys(localStorage).filter((key) => key.startsWith(PREFIX))
    return new Map(own.map((key) => [key.slice(PREFIX.length), localStorage.getItem(key)!]))
  },
  // If the storage is full, `setItem()` throws, and the caller gets a rejected promise.
  async set(key, text) {
    localStorage.setItem(PREFIX + key, text)
  },
  async remove(key) {
    localStorage.removeItem(PREFIX + key)
  },
}

const nativePreferences: Store = {
  async all() {
    const { Preferences } = await import('@capacitor/preferences')
    const { keys } = await Preferences.keys()
    const pairs = await Promise.all(
      keys.map(async (key) => [key, (await Preferences.get({ key })).value] as const),
    )
    // The plugin returns `null` for a key without a value, for example one removed since `keys()`
    // was read.
    return new Map(pairs.filter((pair): pair is [string, string] => pair[1] !== null))
  },
  async set(key, value) {
    const { Preferences } = await import('@capacitor/preferences')
    await Preferences.set({ key, value })
  },
  async remove(key) {
    const { Preferences } = await import('@capacitor/preferences')
    await Preferences.remove({ key })
  },
}

export const preferencesStore: Store = isNative ? nativePreferences : browserPreferences
