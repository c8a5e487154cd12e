import { createServer, type IncomingHttpHeaders } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Readable } from 'node:stream'
import { afterAll, beforeAll, vi } from 'vitest'
import { locator } from '@/kernel/locator'
import { secretsStore } from '@/platform/secrets'
import { settings } from '@/platform/settings'
import { preferencesStore } from '@/platform/stores'
import { answer } from '../../operator/main'
import { HttpService } from './http_service'
import { TestRequest } from './test_request'

interface Sent {
  /** "POST /api/web/login" */
  call: string
  headers: IncomingHttpHeaders
  body: string
}

/**
 * For tests in Node: starts a fake casino server on a free port, connects the app's HTTP client to it, and keeps stored
 * data in memory. Returns the list of requests that the server receives.
 */
export function useOperator(): Sent[] {
  const sent: Sent[] = []
  const server = createServer(async (request, response) => {
    const parts: Buffer[] = []
    for await (const part of request) parts.push(part as Buffer)
    const { method, url, headers } = request
    sent.push({ call: `${method} ${url}`, headers, body: Buffer.concat(parts).toString() })
    await answer(Object.assign(Readable.from(parts), { method, url, headers }) as never, response)
  })
  for (const store of [preferencesStore, secretsStore]) {
    const texts = new Map<string, string>()
    store.all = async () => texts
    store.set = async (key, text) => void texts.set(key, text)
    store.remove = async (key) => void texts.delete(key)
  }
  beforeAll(async () => {
    vi.spyOn(console, 'log').mockImplementation(() => {})
    vi.stubGlobal('Image', class {})
    vi.stubGlobal('XMLHttpRequest', TestRequest)
    await new Promise<void>((done) => server.listen(0, done))
    settings.server = `http://localhost:${(server.address() as AddressInfo).port}`
    locator.put('HttpService', () => new HttpService())
  })
  afterAll(() => server.close())
  return sent
}
