/*
 * Sends requests through the real `HttpClient` to a local HTTP server and checks the envelopes,
 * error codes, bodies and the end of a session. The server picks its answer from `ANSWERS` by path
 * and stores what it received in `arrived`. The client reads `settings.server` for each request,
 * so the tests can redirect it at any time. It is one shared instance: an interceptor added by a
 * test stays for those after it.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { settings } from '@/platform/settings'
import { session } from '@/session/session'
import { HttpClient, type RequestOptions } from './http_client'
import { kxErrorMessage, NotSuccessException } from './response'
import { TestRequest } from './test_request'

/**
 * A refusal with status 200 is still returned as an envelope, whereas '/down' fails by its status
 * although its code is 0.
 */
const ANSWERS: Record<string, [status: number, body: string]> = {
  '/good': [200, '{"code":0,"message":null,"traceId":"t1","data":{"id":1780000000000000123}}'],
  '/refused': [200, '{"code":500,"message":"No"}'],
  '/down': [500, '{"code":0}'],
  '/ended': [401, ''],
  '/list': [200, '[1]'],
  '/page': [200, '<html>'],
  '/no_code': [200, '{"data":{}}'],
  '/text_code': [200, '{"code":"0"}'],
}
let arrived: { method?: string; type?: string; body: string }
const server = createServer(async (request, response) => {
  let body = ''
  for await (const part of request) body += String(part)
  arrived = { method: request.method, type: request.headers['content-type'], body }
  // A path without an entry, such as '/silent', gets no response, and its connection stays open.
  const [status, text] = ANSWERS[request.url!.split('?')[0]!] ?? []
  if (status) response.writeHead(status, { 'Content-Type': 'application/json' }).end(text)
})

const client = HttpClient._singleton
const JSON_TYPE = 'application/json; charset=utf-8'
/**
 * Gives the envelope on success, or the error's code and the player's message on failure.
 */
const outcome = (path: string) =>
  client.post(path).catch((error: NotSuccessException) => [error.code, kxErrorMessage(error)])

beforeAll(async () => {
  vi.stubGlobal('XMLHttpRequest', TestRequest)
  for (const level of ['log', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  await new Promise<void>((done) => server.listen(0, done))
  settings.server = `http://localhost:${(server.address() as AddressInfo).port}`
})
afterAll(() => {
  // Connections that were never answered would otherwise keep the server from closing.
  server.closeAllConnections()
  server.close()
})
afterEach(() => void vi.useRealTimers())

test('an answer comes as the whole envelope, with its long ids unharmed', async () => {
  expect(await client.post('/good')).toMatchObject({
    status: 200,
    code: 0,
    message: null,
    traceId: 't1',
    data: { data: { id: 1780000000000000123n } },
  })
  expect(await client.post('/refused')).toMatchObject({ code: 500, message: 'No' })
})

test.each([
  ['/down', -9000, ' 服务器内部错误 '],
  ['/list', -9500, 'no object'],
  ['/page', -9500, 'JSON'],
  ['/no_code', -9500, 'no code'],
  ['/text_code', -9500, '"code"'],
])('%s fails with %i, whose cause stands in the log only', async (path, code, cause) => {
  expect(await outcome(path)).toEqual([code, `Data error, please try again later, ${code}`])
  expect(console.error).toHaveBeenLastCalledWith(expect.stringContaining(cause))
})

test('no network is told apart from a server that says nothing for 30 seconds', async () => {
  // Only timeouts are faked, so the exchange with the local server still runs in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const silent = outcome('/silent')
  // Its own limit outlasts the default: at 29 + 1 = 30 s only `silent` has failed, and this one
  // follows at 60 s.
  const upload = client.post('/silent', { stallLimit: 60_000 }).catch(() => 'given up')
  await vi.advanceTimersByTimeAsync(29_000)
  // A settled promise listed first wins the race, so 'waiting' means that the request is still
  // open.
  expect(await Promise.race([silent, 'waiting'])).toBe('waiting')
  await vi.advanceTimersByTimeAsync(1_000)
  expect(await silent).toEqual([-9000, expect.stringContaining('-9000')])
  expect(await Promise.race([upload, 'waiting'])).toBe('waiting')
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await upload).toBe('given up')

  const { server: address } = settings
  // The connection itself fails here, which gives -9001 instead of the -9000 of a silent server.
  settings.server = 'http://localhost:1'
  expect(await outcome('/good')).toEqual([-9001, 'Network error, please try again later, -9001'])
  settings.server = address
})

test.each<[string, RequestOptions, string | undefined, string]>([
  ['an object', { data: { b: 1, a: null, none: undefined } }, JSON_TYPE, '{"b":1,"a":null}'],
  ['a list', { data: [] }, JSON_TYPE, '[]'],
  ['a text', { data: '{"a": 1}' }, JSON_TYPE, '{"a": 1}'],
  ['nothing', { contentType: 'text/plain' }, 'text/plain', ''],
])('%s is sent as it should', async (_, options, type, body) => {
  await client.post('/good', options)
  // In the first row, a null is sent but an undefined value is left out.
  expect(arrived).toEqual({ method: 'POST', type, body })
})

test('a multipart form brings its own type', async () => {
  const data = new FormData()
  data.append('file', 'x')
  // The given content type must be ignored: without the boundary in the header, the server
  // couldn't split the form into its parts.
  await client.post('/good', { data, contentType: 'text/plain' })
  expect(arrived.type).toMatch(/^multipart\/form-data; ?boundary=/)
})

test('a session that a bad status ends is the one that was asked with', async () => {
  const ended = vi.spyOn(HttpClient, 'onSessionEnded').mockReturnValue()
  client.addInterceptors([async ({ headers }) => void (headers.Token = 'old')])
  // Both requests carry the token 'old'. While the session holds 'new', the 401 belongs to an
  // earlier session and is ignored; once it holds 'old', the session ends, so one call is expected
  // in all.
  for (const token of ['new', 'old']) {
    session.user.token = token
    expect(await outcome('/ended')).toEqual([-9000, expect.any(String)])
  }
  expect(ended).toHaveBeenCalledOnce()
})
