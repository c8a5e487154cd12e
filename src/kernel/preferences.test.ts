/*
 * Checks the stored settings against two maps in memory, one in place of the plain store and one
 * in place of the encrypted store. Tests write raw JSON text into the maps, let `init` load it,
 * and compare what the getters return with what the maps hold. Only the maps are cleared between
 * tests: the values cached by the class and its set of secret keys live on.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { KxSharedPrefsUtil, sealed } from './preferences'

/**
 * `vi.mock` is moved above the imports, so the stores its factories use must be created just as
 * early.
 */
const { stores } = vi.hoisted(() => {
  const store = () => {
    const texts = new Map<string, string>()
    return {
      texts,
      all: async () => texts,
      set: async (key: string, text: string) => void texts.set(key, text),
      remove: async (key: string) => void texts.delete(key),
    }
  }
  return { stores: { plain: store(), sealed: store() } }
})
vi.mock('@/platform/stores', () => ({ preferencesStore: stores.plain }))
vi.mock('@/platform/secrets', () => ({ secretsStore: stores.sealed }))

beforeEach(() => {
  stores.plain.texts.clear()
  stores.sealed.texts.clear()
})

test('loads every value with its type, even if another cannot be read', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  for (const [key, text] of [
    ['broken', '{'],
    ['channelId', '7'],
    ['showMessage', 'false'],
    ['ratio', '1.5'],
  ] as const)
    stores.plain.texts.set(key, text)
  await KxSharedPrefsUtil.init()
  // Exactly one error is logged, because each key is parsed in its own `try`.
  expect(log.mock.calls).toEqual([[expect.stringContaining('Error loading key "broken": ')]])
  const { getInt, getBool, getString, containsKey } = KxSharedPrefsUtil
  expect([getInt('channelId'), getBool('showMessage'), getString('absent')]).toEqual([7, false, null])
  expect([containsKey('ratio'), containsKey('broken')]).toEqual([true, false])
  // A value of another type throws, whereas an absent key gives `null`.
  expect(() => getString('channelId')).toThrow(TypeError)
})

test('answers with the new value at once, and keeps what is set while a removal runs', async () => {
  const { setString, getString, remove } = KxSharedPrefsUtil
  const written = setString('language', 'en')
  expect(getString('language')).toBe('en')
  await written
  const removed = remove('language')
  expect(getString('language')).toBe('en')
  // The writes are counted 1 for 'en', 2 for the removal and 3 for 'ar'. The removal finds 3
  // instead of its own 2 when it ends, and leaves the cache alone.
  void setString('language', 'ar')
  await removed
  expect([getString('language'), stores.plain.texts.get('language')]).toEqual(['ar', '"ar"'])
  await remove('language')
  expect(getString('language')).toBeNull()
})

test('the app goes on if the device is full or never answers', async () => {
  vi.useFakeTimers()
  const log = vi.spyOn(console, 'warn').mockReturnValue()
  stores.plain.texts.set('language', '"ar"')
  const silent = vi.spyOn(stores.sealed, 'all').mockReturnValue(new Promise(() => {}))
  const started = KxSharedPrefsUtil.init()
  // This is the whole time limit of the storage. The plain store's values must be loaded although
  // the other store never answers.
  await vi.advanceTimersByTimeAsync(5000)
  await started
  expect(KxSharedPrefsUtil.getString('language')).toBe('ar')

  const full = vi.spyOn(stores.plain, 'set').mockRejectedValue(new DOMException('', 'QuotaExceededError'))
  await KxSharedPrefsUtil.setString('language', 'en')
  expect(KxSharedPrefsUtil.getString('language')).toBe('en')
  // One warning is for the silent store, the other for the failed write.
  expect(log).toHaveBeenCalledTimes(2)
  for (const mock of [silent, full]) mock.mockRestore()
  vi.useRealTimers()
})

test('a secret is never stored unencrypted, whoever writes it next', async () => {
  const { setString, getString, remove } = KxSharedPrefsUtil
  const { plain, sealed: safe } = stores
  safe.texts.set('KYC', '"safe"')
  await KxSharedPrefsUtil.init()
  expect(getString('KYC')).toBe('safe')

  // 'KYC' is known as secret because `init` found it in the encrypted store, 'token' because it is
  // marked here. 'token_seen' only begins like a secret key, so it is stored plainly.
  for (const key of ['KYC', sealed('token'), 'token_seen']) await setString(key, 'new')
  expect([...plain.texts.keys()]).toEqual(['token_seen'])
  expect(safe.texts.get('KYC')).toBe('"new"')
  // Added after `init`, so this key isn't known as secret. It is still removed, because `remove`
  // asks both stores.
  safe.texts.set('stored by another tab', '""')
  for (const key of [...safe.texts.keys()]) await remove(key)
  expect(safe.texts.size).toBe(0)
})
