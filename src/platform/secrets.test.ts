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

test('one entry of the key store that cannot be read takes no other with it', async () =>
  expect([...(await secretsStore.all())]).toEqual([['token', '"S3cret"']]))
