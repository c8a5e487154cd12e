/*
 * Checks which view `eitherView` makes for a page, with both views and the header request replaced
 * by mocks. The table test sends one set of response headers per row through `load()` and waits
 * until the expected view is made. The last test lets a page fail in its frame and loads it again.
 * Failed pages stay in a set of the imported module, which outlasts a single test, so that test
 * uses a site of its own.
 */
import { CapacitorHttp } from '@capacitor/core'
import { expect, test, vi } from 'vitest'
import type { ViewOptions } from './web_view'
import { eitherView } from './web_view_either'
import { frameView } from './web_view_frame'
import { nativeView } from './web_view_native'

vi.mock('@capacitor/core', () => ({ CapacitorHttp: { request: vi.fn() } }))
const view = { load() {}, run() {}, show() {}, remove: vi.fn() }
vi.mock('./web_view_frame', () => ({ frameView: vi.fn(() => view) }))
vi.mock('./web_view_native', () => ({ nativeView: vi.fn(() => view) }))
vi.stubGlobal('location', new URL('https://localhost/'))
vi.stubGlobal('navigator', { onLine: true })

const csp = (ancestors: string) => ({
  'content-security-policy': `default-src *; frame-ancestors ${ancestors}`,
})

test.each([
  ['says nothing', {}, frameView],
  ['denies frames', { 'x-frame-options': 'DENY' }, nativeView],
  ['names others', csp("'self' https://partner.test"), nativeView],
  ['names everyone', { ...csp('https:'), 'x-frame-options': 'DENY' }, frameView],
  ['gives no answer', null, frameView],
])('a site that %s', async (_, headers, used) => {
  vi.mocked(frameView).mockClear()
  vi.mocked(nativeView).mockClear()
  const request = vi.mocked(CapacitorHttp.request)
  if (headers) request.mockResolvedValue({ data: '', status: 200, url: '', headers })
  else request.mockRejectedValue(new Error('No such host'))
  const options = { pageStarted() {} } as unknown as ViewOptions
  eitherView({} as HTMLElement, options).load('https://game.test/play?session=1', {})
  await vi.waitFor(() => expect(used).toHaveBeenCalledOnce())
  expect(request).toHaveBeenLastCalledWith(expect.objectContaining({ url: 'https://game.test/play' }))
})

test('a page that has failed in a frame opens above the app when it is loaded again', async () => {
  for (const mock of [frameView, nativeView, CapacitorHttp.request]) vi.mocked(mock).mockClear()
  vi.mocked(CapacitorHttp.request).mockResolvedValue({ data: '', status: 200, url: '', headers: {} })
  const tryAgain = vi.fn()
  const options = { pageStarted() {}, tryAgain } as unknown as ViewOptions
  eitherView({} as HTMLElement, options).load('https://late.test/play?session=1', {})
  await vi.waitFor(() => expect(frameView).toHaveBeenCalled())
  // These are the options that `eitherView` handed to the frame, so this runs its own
  // `pageFailed`. Because `onLine` is true, it remembers the page and calls `tryAgain`.
  vi.mocked(frameView).mock.lastCall![1].pageFailed!()
  expect(tryAgain).toHaveBeenCalled()
  eitherView({} as HTMLElement, options).load('https://late.test/play?session=2', {})
  await vi.waitFor(() => expect(nativeView).toHaveBeenCalled())
  // The second load finds the page in the set, so no request is sent, although the session
  // differs.
  expect(CapacitorHttp.request).toHaveBeenCalledOnce()
})
