/*
 * Sends real requests through the `XMLHttpRequest` path of `transfer()`, and checks what the
 * server received and how failures are told apart.
 */
import { expect, test } from 'vitest'
import { transfer } from './transfer'

const post = (url: string, body: string | FormData = '', headers = {}) => ({
  method: 'POST',
  url,
  headers,
  body,
})

test('an upload arrives as a form, and tells how far it has come', async () => {
  const size = 3_000_000
  const form = new FormData()
  form.append('file', new Blob([new Uint8Array(size)]))
  const steps: number[][] = []
  // The two characters above \xff are removed from `device`, and the space left in front is
  // trimmed on the way, so 'Note' arrives.
  const { text, date } = await transfer(post('/operator/heard', form, { device: '红米 Note' }), {
    onSendProgress: (...step) => steps.push(step),
  })
  const { data } = JSON.parse(text)
  expect(data.headers).toMatchObject({
    'content-type': expect.stringMatching(/^multipart\/form-data; boundary=/),
    device: 'Note',
  })
  // The form's boundaries and part headers add to the file's bytes.
  expect(data.size).toBeGreaterThan(size)
  expect(steps.at(-1)).toEqual([data.size, data.size])
  expect(Date.parse(date)).toBeGreaterThan(0)
})

test.each([
  ['/operator/silence', { code: 'ERR_CANCELED', status: 0 }],
  ['http://localhost:1', { code: 'ERR_NETWORK', status: 0 }],
  ['/nowhere', { code: 'ERR_BAD_REQUEST', status: 404 }],
])('%s fails in its own way', async (address, failure) => {
  await expect(transfer(post(address), { stallLimit: 1000 })).rejects.toMatchObject(failure)
})
