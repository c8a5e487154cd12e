/*
 * Checks the Android path of `transfer()` by faking the platform flag, the file encoder and the
 * Capacitor client, so that one shared `request` mock stands for the phone. A test queues the
 * mock's answer, calls `transfer()`, then checks the outcome and the arguments that reached the
 * mock. The queue is emptied before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { transfer } from './transfer'

/**
 * The `vi.mock` factories run before the imports, so the mock they use must be hoisted with them.
 */
const request = vi.hoisted(() => vi.fn())
vi.mock('@/platform/native', () => ({ isNative: true }))
vi.mock('@/platform/files', () => ({ base64: async (data: Blob) => btoa(await data.text()) }))
vi.mock('@capacitor/core', () => ({ CapacitorHttp: { request } }))

const post = { method: 'POST', url: 'https://a.test/x', headers: { origin: 'https://a.test' }, body: '{}' }
beforeEach(() => void request.mockReset())

test.each(['GET', 'POST'])('on Android a %s says where it comes from', async (method) => {
  request.mockResolvedValueOnce({ status: 200, data: { code: 0 }, headers: { Date: 'now' } })
  expect(await transfer({ ...post, method })).toEqual({ status: 200, text: '{"code":0}', date: 'now' })
  expect(request.mock.lastCall).toMatchObject([{ method, headers: { origin: 'https://a.test' } }])
  request.mockResolvedValueOnce({ status: 401, data: '', headers: {} })
  await expect(transfer(post)).rejects.toMatchObject({ code: 'ERR_BAD_REQUEST', status: 401 })
})

test('on Android a request ends when the system has given it up, and no sooner', async () => {
  vi.useFakeTimers()
  let giveUp = (_: object) => {}
  request.mockReturnValueOnce(new Promise((_, fail) => (giveUp = fail)))
  const ended = vi.fn()
  void transfer(post).catch(ended)
  // Ten minutes pass at once; a time-out on the page's side would fire here and fail the check on
  // `ended`.
  await vi.advanceTimersByTimeAsync(10 * 60_000)
  vi.useRealTimers()
  expect(request.mock.lastCall).toMatchObject([{ connectTimeout: 15_000, readTimeout: 30_000 }])
  expect(ended).not.toHaveBeenCalled()
  giveUp({ code: 'SocketTimeoutException' })
  await vi.waitFor(() => expect(ended.mock.lastCall).toMatchObject([{ code: 'ERR_CANCELED' }]))
})

test("a form goes out as Android's side takes it", async () => {
  request.mockResolvedValueOnce({ status: 200, data: '', headers: {} })
  const body = new FormData()
  body.append('kind', '红')
  // In the file name, 红 becomes its three UTF-8 bytes e7 ba a2, one character each, and each quote
  // becomes %22. The text value above goes out unchanged.
  body.append('file', new Blob(['abc'], { type: 'image/png' }), 'my "红".png')
  await transfer({ ...post, body }, { stallLimit: 60_000 })
  expect(request.mock.lastCall).toMatchObject([
    {
      headers: { 'Content-Type': 'multipart/form-data' },
      dataType: 'formData',
      data: [
        { type: 'string', key: 'kind', value: '红' },
        {
          type: 'base64File',
          key: 'file',
          value: 'YWJj',
          fileName: 'my %22\xe7\xba\xa2%22.png',
          contentType: 'image/png',
        },
      ],
      readTimeout: 60_000,
    },
  ])
})
