import { secretsStore } from '@/platform/secrets'
import { preferencesStore } from '@/platform/stores'
import { logger, LogLevel } from './logger'

type Value = string | number | boolean | string[]

/** The session, and the drafts of identity checks. */
const SECRETS = /^(token|user_data|KYC.*|kyc_.*|walletKYCData.*)$/
const storeOf = (key: string) => (SECRETS.test(key) ? secretsStore : preferencesStore)

/** The app's settings, mirrored in memory: reads answer at once, writes reach the device in their order. */
export class KxSharedPrefsUtil {
  private static readonly cache = new Map<string, Value>()
  /** Counts the writes of a key, so that a removal that ends late spares what was set since. */
  private static readonly writes = new Map<string, number>()

  /** Loads every stored key. Nothing else may start before this has ended. */
  static async init() {
    for (const store of [preferencesStore, secretsStore])
      try {
        for (const [key, text] of await store.all())
          try {
            KxSharedPrefsUtil.cache.set(key, JSON.parse(text) as Value)
          } catch (error) {
            logger.log(LogLevel.e, `Error loading key "${key}": ${String(error)}`)
          }
      } catch (error) {
        logger.log(LogLevel.e, `Error loading all preferences: ${String(error)}`)
      }
  }

  private static get<T extends Value>(key: string, is: (value: Value) => boolean, kind: string): T | null {
    const value = KxSharedPrefsUtil.cache.get(key)
    if (value === undefined) return null
    if (!is(value)) throw new TypeError(`The preference "${key}" is no ${kind}`)
    return value as T
  }

  static getString = (key: string) =>
    KxSharedPrefsUtil.get<string>(key, (value) => typeof value === 'string', 'text')
  static getInt = (key: string) => KxSharedPrefsUtil.get<number>(key, Number.isInteger, 'whole number')
  static getBool = (key: string) =>
    KxSharedPrefsUtil.get<boolean>(key, (value) => typeof value === 'boolean', 'truth value')
  static getStringList = async (key: string) => {
    const list = KxSharedPrefsUtil.get<string[]>(key, Array.isArray, 'list')
    return list && [...list]
  }

  static setString = (key: string, value: string) => KxSharedPrefsUtil.set(key, value)
  static setInt = (key: string, value: number) => KxSharedPrefsUtil.set(key, value)
  static setBool = (key: string, value: boolean) => KxSharedPrefsUtil.set(key, value)
  static setStringList = (key: string, value: string[]) => KxSharedPrefsUtil.set(key, [...value])

  private static written(key: string) {
    const count = (KxSharedPrefsUtil.writes.get(key) ?? 0) + 1
    KxSharedPrefsUtil.writes.set(key, count)
    return count
  }

  private static async set(key: string, value: Value) {
    KxSharedPrefsUtil.cache.set(key, value)
    KxSharedPrefsUtil.written(key)
    await storeOf(key).set(key, JSON.stringify(value))
  }

  static async remove(key: string) {
    const mine = KxSharedPrefsUtil.written(key)
    await storeOf(key).remove(key)
    if (KxSharedPrefsUtil.writes.get(key) === mine) KxSharedPrefsUtil.cache.delete(key)
  }

  static containsKey = (key: string) => KxSharedPrefsUtil.cache.has(key)
}
