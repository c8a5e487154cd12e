import { betweenTabs } from '@/platform/other_tabs'
import { secretsStore } from '@/platform/secrets'
import { preferencesStore, type Store } from '@/platform/stores'
import { readJson, writeJson } from './json'
import { logger, LogLevel } from './logger'

type Value = string | number | boolean | string[]

/** A change of a stored value. Without `value`, the key was removed. */
type Change = { key: string; value?: Value }

/** The keys whose values are stored encrypted. */
const secrets = new Set<string>()
const storeOf = (key: string) => (secrets.has(key) ? secretsStore : preferencesStore)

/** Marks a key so that its value is stored encrypted: `setString(sealed('token'), …)`. */
export function sealed(key: string) {
  secrets.add(key)
  return key
}

/** How long, in milliseconds, the device's storage may take, before the app goes on without it. */
const DEVICE_LIMIT = 5000

/** Resolves with `undefined` if the storage fails or takes too long. The app then uses the values in memory. */
async function inTime<T>(work: Promise<T>, failure: string): Promise<T | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<never>((_, fail) => {
    timer = setTimeout(() => fail(new Error('The device does not answer')), DEVICE_LIMIT)
  })
  try {
    return await Promise.race([work, late])
  } catch (error) {
    logger.log(LogLevel.w, `${failure}: ${String(error)}`)
    return undefined
  } finally {
    clearTimeout(timer)
  }
}

/** The app's stored settings. All values are also kept in memory, so reading never waits for the device. */
export class KxSharedPrefsUtil {
  private static readonly _cache = new Map<string, Value>()
  /** How often each key was written, so that a slow removal doesn't delete a newer value. */
  private static readonly _writes = new Map<string, number>()

  private static _tellOtherTabs = (_change: Change) => {}

  /** Called when another browser tab has changed a key. The new value can already be read. */
  static onElsewhere: (key: string) => void = () => {}

  /** Loads all stored values. Nothing else may start before this has finished. */
  static async init() {
    KxSharedPrefsUtil._tellOtherTabs = betweenTabs('preferences', ({ key, value }: Change) => {
      KxSharedPrefsUtil._countWrite(key)
      if (value === undefined) KxSharedPrefsUtil._cache.delete(key)
      else KxSharedPrefsUtil._cache.set(key, value)
      KxSharedPrefsUtil.onElsewhere(key)
    })
    const load = async (store: Store) =>
      (await inTime(store.all(), 'Error loading all preferences')) ?? new Map<string, string>()
    const [clear, secret] = await Promise.all([load(preferencesStore), load(secretsStore)])
    for (const key of secret.keys()) secrets.add(key)
    for (const [key, text] of [...clear, ...secret])
      try {
        KxSharedPrefsUtil._cache.set(key, JSON.parse(text) as Value)
      } catch (error) {
        logger.log(LogLevel.e, `Error loading key "${key}": ${String(error)}`)
      }
  }

  private static _get<T extends Value>(key: string, is: (value: Value) => boolean, kind: string): T | null {
    const value = KxSharedPrefsUtil._cache.get(key)
    if (value === undefined) return null
    if (!is(value)) throw new TypeError(`The preference "${key}" is no ${kind}`)
    return value as T
  }

  static getString = (key: string) =>
    KxSharedPrefsUtil._get<string>(key, (value) => typeof value === 'string', 'text')
  static getInt = (key: string) => KxSharedPrefsUtil._get<number>(key, Number.isInteger, 'whole number')
  static getBool = (key: string) =>
    KxSharedPrefsUtil._get<boolean>(key, (value) => typeof value === 'boolean', 'truth value')
  static getStringList = async (key: string) => {
    const list = KxSharedPrefsUtil._get<string[]>(key, Array.isArray, 'list')
    return list && [...list]
  }

  static setString = (key: string, value: string) => KxSharedPrefsUtil._set(key, value)
  static setInt = (key: string, value: number) => KxSharedPrefsUtil._set(key, value)
  static setBool = (key: string, value: boolean) => KxSharedPrefsUtil._set(key, value)
  static setStringList = (key: string, value: string[]) => KxSharedPrefsUtil._set(key, [...value])

  /** Returns a value stored by `setJson`, or `null` if there is none or `read` fails. */
  static getJson<T>(key: string, read = (json: unknown) => json as T): T | null {
    try {
      const text = KxSharedPrefsUtil.getString(key)
      return text ? read(readJson(text)) : null
    } catch (error) {
      logger.log(LogLevel.w, `"${key}" can't be read: ${String(error)}`)
      return null
    }
  }
  static setJson = (key: string, value: unknown) => KxSharedPrefsUtil.setString(key, writeJson(value))

  private static _countWrite(key: string) {
    const count = (KxSharedPrefsUtil._writes.get(key) ?? 0) + 1
    KxSharedPrefsUtil._writes.set(key, count)
    return count
  }

  private static async _set(key: string, value: Value) {
    KxSharedPrefsUtil._cache.set(key, value)
    KxSharedPrefsUtil._countWrite(key)
    await inTime(storeOf(key).set(key, JSON.stringify(value)), `"${key}" holds for this run only`)
    KxSharedPrefsUtil._tellOtherTabs({ key, value })
  }

  static async remove(key: string) {
    const mine = KxSharedPrefsUtil._countWrite(key)
    // The key is removed from both stores: only the tab that has stored it may know whether it is encrypted.
    const removed = Promise.all([preferencesStore, secretsStore].map((store) => store.remove(key)))
    await inTime(removed, `"${key}" stays on the device`)
    if (KxSharedPrefsUtil._writes.get(key) !== mine) return
    KxSharedPrefsUtil._cache.delete(key)
    KxSharedPrefsUtil._tellOtherTabs({ key })
  }

  static containsKey = (key: string) => KxSharedPrefsUtil._cache.has(key)
  static keys = () => [...KxSharedPrefsUtil._cache.keys()]
}
