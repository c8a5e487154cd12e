import { betweenTabs } from '@/platform/other_tabs'
import { secretsStore } from '@/platform/secrets'
import { preferencesStore, type Store } from '@/platform/stores'
import { readJson, writeJson } from './json'
import { logger, LogLevel } from './logger'

type Value = string | number | boolean | string[]

/** Without a value it is gone. */
type Change = { key: string; value?: Value }

/** The keys of what lies sealed on the device. */
const secrets = new Set<string>()
const storeOf = (key: string) => (secrets.has(key) ? secretsStore : preferencesStore)

/** Says, where it is stored, that what this key holds lies sealed on the device: `setString(sealed('token'), …)`. */
export function sealed(key: string) {
  if (!secrets.has(key)) {
    secrets.add(key)
    if (KxSharedPrefsUtil.containsKey(key)) KxSharedPrefsUtil.seal(key)
  }
  return key
}

/** How long the device may take to answer. */
const DEVICE_LIMIT = 5000

/** Gives nothing when the device is full or doesn't answer: the app goes on with what it holds in memory. */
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

/** The app's settings, mirrored in memory: reads answer at once, writes reach the device in their order. */
export class KxSharedPrefsUtil {
  private static readonly _cache = new Map<string, Value>()
  /** Counts the writes of a key, so that a removal that ends late spares what was set since. */
  private static readonly _writes = new Map<string, number>()

  private static _tellOthers = (_change: Change) => {}

  /** Another tab of the browser has changed this key; it reads as it is there. */
  static onElsewhere: (key: string) => void = () => {}

  /** Loads every stored key. Nothing else may start before this has ended. */
  static async init() {
    KxSharedPrefsUtil._tellOthers = betweenTabs('preferences', ({ key, value }: Change) => {
      KxSharedPrefsUtil._written(key)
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
    for (const key of clear.keys()) if (secrets.has(key)) KxSharedPrefsUtil.seal(key)
  }

  /** For what an older version has kept in the clear. */
  static seal(key: string) {
    secretsStore
      .set(key, JSON.stringify(KxSharedPrefsUtil._cache.get(key)))
      .then(() => preferencesStore.remove(key))
      .catch(() => {})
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

  /** What was kept by `setJson`; `null` when there is none, or none that `read` understands. */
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

  private static _written(key: string) {
    const count = (KxSharedPrefsUtil._writes.get(key) ?? 0) + 1
    KxSharedPrefsUtil._writes.set(key, count)
    return count
  }

  private static async _set(key: string, value: Value) {
    KxSharedPrefsUtil._cache.set(key, value)
    KxSharedPrefsUtil._written(key)
    await inTime(storeOf(key).set(key, JSON.stringify(value)), `"${key}" holds for this run only`)
    KxSharedPrefsUtil._tellOthers({ key, value })
  }

  static async remove(key: string) {
    const mine = KxSharedPrefsUtil._written(key)
    // Another tab may have sealed it.
    const removed = Promise.all([preferencesStore, secretsStore].map((store) => store.remove(key)))
    await inTime(removed, `"${key}" stays on the device`)
    if (KxSharedPrefsUtil._writes.get(key) !== mine) return
    KxSharedPrefsUtil._cache.delete(key)
    KxSharedPrefsUtil._tellOthers({ key })
  }

  static containsKey = (key: string) => KxSharedPrefsUtil._cache.has(key)
  static keys = () => [...KxSharedPrefsUtil._cache.keys()]
}
