import { isNative } from './native'
import type { Store } from './stores'

type Sealed = { iv: Uint8Array<ArrayBuffer>; data: ArrayBuffer }

const promised = <T>(request: IDBRequest<T>) =>
  new Promise<T>((done, fail) => {
    request.onsuccess = () => done(request.result)
    request.onerror = () => fail(request.error)
  })

let opened: Promise<IDBDatabase> | undefined
function database() {
  return (opened ??= (() => {
    const request = indexedDB.open('kelvo-secrets', 1)
    request.onupgradeneeded = () => {
      request.result.createObjectStore('keys')
      request.result.createObjectStore('texts')
    }
    return promised(request)
  })())
}
const table = async (name: 'keys' | 'texts', mode: IDBTransactionMode = 'readonly') =>
  (await database()).transaction(name, mode).objectStore(name)

let key: Promise<CryptoKey> | undefined
/** The key that encrypts stored texts. It is made once on this device. Scripts can use it, but can't read it. */
function sealingKey() {
  return (key ??= (async () => {
    const stored = await promised<CryptoKey | undefined>((await table('keys')).get('seal'))
    if (stored) return stored
    const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
      'encrypt',
      'decrypt',
    ])
    await promised((await table('keys', 'readwrite')).put(fresh, 'seal'))
    return fresh
  })())
}

// Runs writes one after the other, so that the latest one stays.
let queue: Promise<unknown> = Promise.resolve()
const inTurn = (work: () => Promise<unknown>) => {
  const done = queue.then(work)
  queue = done.catch(() => {})
  return done.then(() => {})
}

const browserSecrets: Store = {
  async all() {
    const texts = new Map<string, string>()
    const store = await table('texts')
    const [names, sealed] = await Promise.all([
      promised(store.getAllKeys()) as Promise<string[]>,
      promised(store.getAll()) as Promise<Sealed[]>,
    ])
    const opener = names.length ? await sealingKey() : null
    for (const [i, name] of names.entries())
      try {
        const { iv, data } = sealed[i]!
        const plain = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, opener!, data)
        texts.set(name, new TextDecoder().decode(plain))
      } catch {
        // The key for this text is lost. Ignore the text as if it had never been stored.
      }
    return texts
  },
  set: (name, text) =>
    inTurn(async () => {
      const iv = crypto.getRandomValues(new Uint8Array(12))
      const data = await crypto.subtle.encrypt(
        { name: 'AES-GCM', iv },
        await sealingKey(),
        new TextEncoder().encode(text),
      )
      await promised((await table('texts', 'readwrite')).put({ iv, data } satisfies Sealed, name))
    }),
  remove: (name) => inTurn(async () => promised((await table('texts', 'readwrite')).delete(name))),
}

/** Over plain http, browsers offer no encryption. So nothing is stored, and a login ends when the page is closed. */
const nowhere: Store = {
  async all() {
    console.warn('[WARNING] Over plain http the device keeps neither logins nor pictures')
    return new Map()
  },
  async set() {},
  async remove() {},
}

// Returns the module, not the plugin in it. The plugin seems to have a method `then()`, so `await` would never end.
const plugin = () => import('@aparajita/capacitor-secure-storage')

const nativeSecrets: Store = {
  async all() {
    const { SecureStorage: storage } = await plugin()
    const texts = new Map<string, string>()
    for (const name of await storage.keys()) {
      // A text that can't be decrypted is ignored, as if it had never been stored.
      const text = await storage.get(name).catch(() => null)
      if (typeof text === 'string') texts.set(name, text)
    }
    return texts
  },
  async set(name, text) {
    await (await plugin()).SecureStorage.set(name, text)
  },
  async remove(name) {
    await (await plugin()).SecureStorage.remove(name)
  },
}

/** Stores the session token, the player's record and unsubmitted identity forms, always encrypted. */
export const secretsStore: Store = isNative ? nativeSecrets : crypto.subtle ? browserSecrets : nowhere
