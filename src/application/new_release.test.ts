import { beforeEach, expect, test, vi } from 'vitest'

const page = (start: string) => `<script type="module" crossorigin src="/app/${start}.js"></script>`
const reload = vi.fn<() => void>()
const field = { value: 'maria' }
const onScreen = { iframe: null as object | null }
let type = (_: { target: object }) => {}

vi.stubGlobal('addEventListener', (_: string, listen: typeof type) => (type = listen))
vi.stubGlobal('location', { reload })
vi.stubGlobal('fetch', async () => new Response(page('new')))
const { loadNewRelease } = await import('./new_release')
vi.stubGlobal('document', {
  head: { innerHTML: page('old') },
  querySelector: () => onScreen.iframe,
  querySelectorAll: () => [field],
})

beforeEach(() => {
  reload.mockClear()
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
  for (let i = 0; i < 2; i++) await loadNewRelease(true)
  expect(reload).toBeCalledTimes(1)
})

test('a game is never ended by a new release', async () => {
  onScreen.iframe = {}
  await loadNewRelease(true)
  expect(reload).not.toBeCalled()
})
