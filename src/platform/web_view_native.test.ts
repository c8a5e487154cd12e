/*
 * Runs `nativeView` against a fake plugin that records calls and lets the test fire events by
 * hand. One long test takes a single view through three loads, which open "view 1" to "view 3",
 * and checks that events count only for the web view that is current. The steps build on each
 * other: the ids and the recorded calls carry over from one load to the next.
 */
import { expect, test, vi } from 'vitest'
import { nativeView } from './web_view_native'

/** Replaces the plugin that opens web views on Android. `tell()` fires one of the plugin's events. */
const plugin = vi.hoisted(() => {
  const listeners: Record<string, (event: object) => void> = {}
  let opened = 0
  return {
    tell: (event: string, about: object) => listeners[event]!(about),
    calls: [] as unknown[][],
    addListener: async (event: string, heard: (event: object) => void) => void (listeners[event] = heard),
    openWebView: vi.fn(async (_options: { preShowScript: string }) => ({ id: `view ${++opened}` })),
    show: async ({ id }: { id: string }) => plugin.calls.push(['show', id]),
    hide: async ({ id }: { id: string }) => plugin.calls.push(['hide', id]),
    close: async ({ id }: { id: string }) => plugin.calls.push(['close', id]),
    updateDimensions: async () => {},
  }
})
vi.mock('@capgo/capacitor-inappbrowser', () => ({
  InAppBrowser: plugin,
  InvisibilityMode: {},
  ToolBarType: {},
}))
vi.stubGlobal(
  'ResizeObserver',
  class {
    /**
     * Since no resize is ever reported, web views are arranged only by `load()` and `show()`,
     * which keeps the number of calls predictable.
     */
    observe() {}
  },
)

const place = { getBoundingClientRect: () => ({ x: 0, y: 56, width: 375, height: 756 }) } as HTMLElement
/**
 * Each load or `show()` ends in one `hide` or `show` call, so their total tells when the
 * asynchronous work is done. Closing runs alongside the next load and isn't counted.
 */
const opens = (times: number) =>
  vi.waitFor(() => expect(plugin.calls.filter(([call]) => call !== 'close')).toHaveLength(times))

/** Returns the message that the app gets if a script posts `text`, from the page itself or from a frame inside it. */
function posted(isTop: boolean, text: string) {
  const page = { FlutterChannel: undefined as { postMessage(text: string): void } | undefined }
  const sent = vi.fn()
  const { preShowScript } = plugin.openWebView.mock.lastCall![0]
  // oxlint-disable-next-line no-new-func
  new Function('window', 'top', 'mobileApp', preShowScript)(page, isTop ? page : {}, { postMessage: sent })
  // In a frame, `window` differs from `top`, so the script adds no channel and nothing is sent.
  page.FlutterChannel?.postMessage(text)
  return sent.mock.lastCall?.[0] as object | undefined
}

test('a web view above the app takes messages from its own page only, and can be hidden', async () => {
  const [message, closed, mayGo, pageFailed] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()]
  const told = { mayGo, message, closed, pageFailed }
  const options = { channel: 'FlutterChannel', pageStarted() {}, pageFinished() {}, ...told }
  const view = nativeView(place, options)
  view.load('https://kelvo.test/a', {})
  await opens(1)
  view.show(true)
  await opens(2)

  plugin.tell('messageFromWebview', { id: 'view 1', ...posted(true, 'hello') })
  expect(posted(false, 'from a frame')).toBeUndefined()
  // Without the secret in `detail`, the message is dropped even though the id is right.
  plugin.tell('messageFromWebview', { id: 'view 1', detail: { text: 'from a frame' } })
  plugin.tell('urlChangeEvent', { id: 'view 1', url: 'https://evil.test/' })
  plugin.tell('messageFromWebview', { id: 'view 1', ...posted(true, 'give') })
  expect(message.mock.calls).toEqual([
    ['hello', 'https://kelvo.test/a'],
    ['give', 'https://evil.test/'],
  ])
  expect(mayGo).toHaveBeenCalledWith('https://evil.test/')

  view.load('https://kelvo.test/b', {})
  await opens(3)
  // The new load has already given up "view 1", so its late events must not reach the app.
  plugin.tell('closeEvent', { id: 'view 1' })
  expect(closed).not.toHaveBeenCalled()
  plugin.tell('pageLoadError', { id: 'view 1' })
  expect(pageFailed).not.toHaveBeenCalled()
  // This closes "view 2" and clears the id, so the next load has nothing to close and "view 2" is
  // closed only once.
  plugin.tell('pageLoadError', { id: 'view 2' })
  expect(pageFailed).toHaveBeenCalled()

  view.load('https://kelvo.test/c', {})
  await opens(4)
  plugin.tell('closeEvent', { id: 'view 3' })
  expect(closed).toHaveBeenCalled()
  expect(plugin.calls).toEqual([
    ['hide', 'view 1'],
    ['show', 'view 1'],
    ['close', 'view 1'],
    ['show', 'view 2'],
    ['close', 'view 2'],
    ['show', 'view 3'],
  ])
})
