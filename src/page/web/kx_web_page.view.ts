/*
 * Runs web pages in a real browser, inside the app's layers, and checks when they close, fail,
 * retry or get removed. `fetch` is replaced, so pages of the test's own origin need no server:
 * they all receive the same small payment document. The tests then read and click inside the
 * frame, and look at `navigator.layers` to see whether the page is still open.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { h } from 'vue'
import Layers from '@/kernel/layers.vue'
import { navigator } from '@/kernel/navigator'
import { reloadScreen } from '@/kernel/returns'
import { session } from '@/session/session'
import KxWebPage from './kx_web_page.vue'

/**
 * The script writes the frame's path into the page, so a test can tell "/payment" from "/receipt"
 * although both have the same content.
 */
const PAYMENT = `<!doctype html><title>Payment</title><a href="/receipt">Receipt</a><a href="/">Back to Kelvo</a>
<p></p><script>onload = () => (document.querySelector('p').textContent = 'at ' + location.pathname)</script>`

const served = vi.spyOn(window, 'fetch')
const open = (url = `${location.origin}/payment`) => navigator.to(KxWebPage, { url, showAppBar: true }).layer
const frame = () => document.querySelector('iframe')?.contentDocument
/**
 * While a page loads, there may be no frame or body yet. The empty text then fails the check, and
 * `waitFor` tries again.
 */
const shown = (text: string) => vi.waitFor(() => expect(frame()?.body?.innerText ?? '').toContain(text))
const follow = (link: string) => frame()!.querySelector<HTMLElement>(`[href="${link}"]`)!.click()

beforeAll(() => {
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  // Makes the test's own origin the operator's website, so the link to "/" leads to its first
  // page.
  session.site.showDomain = location.origin
  // A plain bottom layer. The loop before each test closes the layers above it and leaves this
  // one.
  navigator.to({ render: () => h('i') })
})
beforeEach(() => {
  while (navigator.layers.length > 1) navigator.back()
  render(Layers)
  served.mockClear()
  served.mockImplementation(async (address) => {
    const answer = new Response(PAYMENT, { headers: { 'Content-Type': 'text/html' } })
    // A constructed response has an empty `url` that can't be assigned, so the property is defined
    // on the object itself.
    return Object.defineProperty(answer, 'url', { value: address })
  })
})

test('a payment closes when it leads back to the website’s first page, but not to others', async () => {
  const layer = open()
  await shown('at /payment')
  follow('/receipt')
  await shown('at /receipt')
  expect(navigator.top).toBe(layer)
  follow('/')
  expect(navigator.layers).not.toContain(layer)
  // The two requests are for "/payment" and "/receipt". The link to "/" closes the page without
  // loading anything.
  expect(served).toHaveBeenCalledTimes(2)
})

test('a redirect to the first page closes the payment, too; an address with a "#" keeps it', async () => {
  // This address has the path "/" as well, and differs from the first page only in the part after
  // the "#".
  const within = open(`${location.origin}/#/payment`)
  await shown('Receipt')
  expect(frame()!.location.hash).toBe('#/payment')
  within.close()
  // The request is for "/payment", but the answer claims to come from "/" after a redirect.
  served.mockImplementation(async () => {
    const answer = new Response(PAYMENT, { headers: { 'Content-Type': 'text/html' } })
    return Object.defineProperties(answer, {
      url: { value: `${location.origin}/` },
      redirected: { value: true },
    })
  })
  const layer = open()
  await vi.waitFor(() => expect(navigator.layers).not.toContain(layer))
})

test.each([
  ['can be retried', () => page.getByText('Reset Again').click()],
  ['loads when the player returns', reloadScreen],
])('a page that takes too long %s', async (_, askAgain) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // This request never gets an answer. Only the first one is affected, so the retry receives the
  // usual document.
  served.mockImplementationOnce(() => new Promise(() => {}))
  open()
  await vi.waitFor(() => expect(served).toHaveBeenCalled())
  // Equals the time limit for loading in `WebPageController`, so its timer fires now.
  vi.advanceTimersByTime(30_000)
  vi.useRealTimers()
  await expect.element(page.getByText('Load timed out, please retry')).toBeVisible()
  // The request must have been cancelled, or the page would go on loading in the background.
  expect(served.mock.lastCall![1]!.signal!.aborted).toBe(true)
  await askAgain()
  await shown('at /payment')
  await expect.element(page.getByText('Load timed out, please retry')).not.toBeInTheDocument()
})

test('a page that failed offline can be retried', async () => {
  // Written with `window.`, because `navigator` is the app's own import here.
  const line = vi.spyOn(window.navigator, 'onLine', 'get').mockReturnValue(false)
  // There is no server at this address.
  open('http://localhost:1/')
  await expect.element(page.getByText('Load timed out, please retry')).toBeVisible()
  line.mockRestore()
})

test.each([
  ['goes on running below a page with text fields', false],
  ['is removed below a payment page', true],
])('a game %s', async (_, isSecret) => {
  const frames = () => document.querySelectorAll('iframe')
  navigator.to(KxWebPage, { url: `${location.origin}/game` })
  await shown('at /game')
  navigator.to(KxWebPage, { url: `${location.origin}/above`, showAppBar: true, isSecret })
  await expect.poll(() => frames()[1]?.contentDocument?.body.innerText).toContain('at /above')
  window.focus()
  await page.elementLocator(frames()[1]!).click()
  // Leaves time for a late removal of the lower frame. Counting at once could find two frames just
  // because nothing had happened yet.
  await new Promise((done) => setTimeout(done, 300))
  expect(frames()).toHaveLength(isSecret ? 1 : 2)
})

test('a game that fails to load is launched again; one that can’t be shown in the app can be left', async () => {
  const renew = vi.fn()
  const play = () => navigator.to(KxWebPage, { url: 'http://localhost:1/', renew }).layer
  const missed = play()
  // With `renew` given, the button must call it instead of loading the same address again.
  await page.getByText('Reset Again').click()
  expect(renew).toHaveBeenCalledOnce()
  missed.close()
  const layer = play()
  await page.getByText('This can’t be shown here.').click()
  await page.getByRole('button', { name: 'Back' }).click()
  expect(navigator.layers).not.toContain(layer)
})
