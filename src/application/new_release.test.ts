/*
 * Checks when a new release reloads the app, with a fake page whose script is `old` and a server
 * that answers with `new`. Typed text, an open game and a running order are switched on through
 * shared objects.
 */
import { beforeEach, expect, test, vi } from 'vitest'

const page = (start: string) => `<script type="module" crossorigin src="/app/${start}.js"></script>`
const reload = vi.fn<() => void>()
const field = { value: 'maria' }
const onScreen = { iframe: null as object | null }
const orders = vi.hoisted(() => ({ areOpen: false }))
vi.mock('@/network/attempt', () => ({ isAnyRunning: () => orders.areOpen }))
let type = (_: { target: object }) => {}

vi.stubGlobal('addEventListener', (_: string, listen: typeof type) => (type = listen))
vi.stubGlobal('location', { reload })
vi.stubGlobal('fetch', async () => new Response(page('new')))
/**
 * The module listens for input as soon as it loads, so it is imported after `addEventListener` has
 * been replaced. A static import would run before that.
 */
const { loadAgreedRelease, loadNewRelease } = await import('./new_release')
vi.stubGlobal('document', {
  head: { innerHTML: page('old') },
  querySelector: () => onScreen.iframe,
  querySelectorAll: () => [field],
})

beforeEach(() => {
  reload.mockClear()
  // A fresh store for each test, or the release marked as loaded in one test would never load in
  // the next.
  const kept = new Map<string, string>()
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, text: string) => kept.set(key, text),
  })
})

test('a new release waits for typed text until the player is stuck, and loads once', async () => {
  type({ target: field })
  await loadNewRelease(false)
  expect(reload).not.toBeCalled()
  // The first call stores the address of the release, so the second finds nothing new.
  for (let i = 0; i < 2; i++) await loadNewRelease(true)
  expect(reload).toBeCalledTimes(1)
})

test.each([
  ['a game', () => (onScreen.iframe = {}), () => (onScreen.iframe = null)],
  ['an order', () => (orders.areOpen = true), () => (orders.areOpen = false)],
])('a new release interrupts %s only if the player agrees', async (_, begin, end) => {
  begin()
  expect(await loadNewRelease(true)).toBe(true)
  expect(reload).not.toBeCalled()
  await loadAgreedRelease()
  expect(reload).toBeCalledTimes(1)
  // The new release is loaded, so the player isn't asked again.
  expect(await loadNewRelease(true)).toBe(false)
  end()
})
