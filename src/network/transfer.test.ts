import { expect, test, vi } from 'vitest'
import { transfer } from './transfer'

const request = vi.hoisted(() => vi.fn())
vi.mock('@/platform/native', () => ({ isNative: true }))
vi.mock('@capacitor/core', () => ({ CapacitorHttp: { request } }))

test('on Android a GET, too, says where it comes from', async () => {
  const get = { method: 'GET', url: 'https://a.test/x', headers: { origin: 'https://a.test' }, body: '' }
  request.mockResolvedValueOnce({ status: 200, data: { code: 0 } })
  expect(await transfer(get)).toMatchObject({ text: '{"code":0}' })
  expect(request.mock.lastCall).toMatchObject([{ method: 'GET', headers: { origin: 'https://a.test' } }])
  request.mockResolvedValueOnce({ status: 401, data: '' })
  await expect(transfer(get)).rejects.toMatchObject({ code: 'ERR_BAD_REQUEST', status: 401 })
})
