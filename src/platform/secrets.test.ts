/*
 * Runs the Android variant of the store on a fake key store in which reading `KYC` fails, and
 * expects `all()` to return just the `token` entry.
 */
import { expect, test, vi } from 'vitest'
import { secretsStore } from './secrets'

vi.mock('./native', () => ({ isNative: true }))
vi.mock('@aparajita/capacitor-secure-storage', () => ({
  SecureStorage: {
    keys: async () => ['KYC', 'token'],
    get: async (name: string) => {
      if (name === 'KYC') throw new Error('Invalid data')
      return '"S3cret"'
    },
  },
}))

test('an unreadable entry of the key store does not affect the others', async () =>
  expect([...(await secretsStore.all())]).toEqual([['token', '"S3cret"']]))
