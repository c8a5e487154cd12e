/*
 * Writes a record through the real store, then reads the browser's storage directly, past the
 * store's own decryption, to see what is left there in clear text. Finally it checks that a
 * removed record is gone.
 */
import { expect, test } from 'vitest'
import { secretsStore } from './secrets'

const result = <T>(request: IDBRequest<T>) =>
  new Promise<T>((done, fail) => {
    request.onsuccess = () => done(request.result)
    request.onerror = () => fail(request.error)
  })

/** Everything that the browser has stored, as a thief could read it. */
async function kept() {
  const values: unknown[] = [...Object.entries(localStorage)]
  for (const { name } of await indexedDB.databases()) {
    // Without a version number, this opens the database as it is and triggers no upgrade.
    const database = await result(indexedDB.open(name!))
    for (const store of database.objectStoreNames)
      values.push(...(await result(database.transaction(store).objectStore(store).getAll())))
    database.close()
  }
  return values
}

/**
 * Flattens nested values into one text. Bytes are decoded as well, so a token stored unencrypted
 * in a buffer would be found.
 */
function textOf(value: unknown): string {
  if (value instanceof ArrayBuffer || ArrayBuffer.isView(value)) return new TextDecoder().decode(value)
  return value instanceof Object ? Object.values(value).map(textOf).join() : String(value)
}

test('secrets can be read again, but neither they nor their key are stored in clear text', async () => {
  const record = JSON.stringify({ token: 'eyJhbGciOiJIUzI1NiJ9.7' })
  await secretsStore.set('user_data', record)
  expect((await secretsStore.all()).get('user_data')).toBe(record)

  const values = await kept()
  expect(textOf(values)).not.toContain('eyJhbGciOiJIUzI1NiJ9')
  const keys = values.filter((value) => value instanceof CryptoKey)
  // Expects exactly one key, whose raw bytes scripts can't export.
  expect(keys.map(({ extractable }) => extractable)).toEqual([false])

  await secretsStore.remove('user_data')
  expect((await secretsStore.all()).has('user_data')).toBe(false)
})
