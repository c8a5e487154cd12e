/*
 * Drives the layer stack in a real browser and checks the stack itself as well as what the page
 * shows. The setup registers four routes, opens '/root' and renders `Layers`, so a test starts
 * with one page. Tests then open and close layers through `navigator`: `names()` shows the change
 * at once, while elements, focus and animations follow later and are awaited by a tick, by
 * `settled` or by polling. The teardown empties only the layer stack, so overlays and listeners
 * have to be taken away by the test that added them.
 */
import { afterEach, beforeEach, expect, expectTypeOf, test, vi } from 'vitest'
import { page as browser } from 'vitest/browser'
import { cleanup, render } from 'vitest-browser-vue'
import { defineComponent, h, nextTick, onUnmounted, ref } from 'vue'
import { onBackKey } from '@/platform/back_key'
import { backThenToNamed } from './back_then'
import { Controller } from './controller'
import Layers from './layers.vue'
import { locator } from './locator'
import { addRoutes, controllerFirst, type Layer, navigator, type Opened, useLayer } from './navigator'
import { overlays } from './overlays'
import { InAppNavigatorObserver } from './route_observer'

const GAME = { slug: 'reels', isDemo: true }
/**
 * Collects the names of unmounted pages in order. All tests share it, so it is cleared before each
 * one.
 */
const gone = vi.fn<(name: string) => void>()
/**
 * Builds a view with something to focus and something to scroll: the 3000px block overflows the
 * outer `div`, which is the one that scrolls. The heading holds the layer's arguments as JSON.
 */
const page = (name: string) =>
  defineComponent(() => {
    const layer = useLayer()
    onUnmounted(() => gone(name))
    return () =>
      h('div', { style: 'height: 100%; overflow: auto' }, [
        h('h1', `${name} ${JSON.stringify(layer.arguments)}`),
        h('input'),
        h('div', { style: 'height: 3000px' }),
      ])
  })

/**
 * Dialogs, sheets and popups appear here as `null`, because they are opened without a route name.
 */
const names = () => navigator.layers.map((layer) => layer.name)
/**
 * The `!` only quiets the type checker. Before the layer is drawn the result is `null`, so callers
 * wait for a tick or retry first.
 */
const elementOf = (layer: Layer) => document.querySelector<HTMLElement>(`[data-layer="${layer.id}"]`)!
const settled = (layer: Layer) => vi.waitFor(() => expect(layer.settled).toBe(true))

beforeEach(() => {
  gone.mockClear()
  addRoutes({
    '/root': { view: page('root') },
    '/login': { view: page('login') },
    '/wallet': { view: page('wallet'), guards: [() => '/login'] },
    '/game': { view: page('game') },
  })
  // The page is opened before `Layers` is rendered, so it is already in the stack at the first
  // drawing.
  navigator.toNamed('/root')
  render(Layers)
})
afterEach(() => {
  // Removes from the top down. The loop ends only because `remove` shortens `layers` at once.
  while (navigator.layers.length) navigator.remove(navigator.layers.at(-1)!)
})

test('a guard redirects before its page is made, and the opener gets the result', async () => {
  const opened = navigator.toNamed('/wallet', { index: '1' })
  // Nothing is awaited before this check: the guard has already run when `toNamed` returns, and
  // '/wallet' never enters the stack.
  expect(names()).toEqual(['/root', '/login'])
  opened.layer.close('done')
  // The array is built from left to right, so `names()` is read after the result has arrived.
  expect([await opened, names()]).toEqual(['done', ['/root']])
})

test('a page taken out of the middle leaves the covered ones as they were', async () => {
  const root = navigator.layers[0]!
  const field = elementOf(root).querySelector('input')!
  elementOf(root).querySelector('div')!.scrollTop = 700
  field.value = 'typed'
  field.focus({ preventScroll: true })
  const login = navigator.toNamed('/login')
  // Opening a page takes the focus from the field at once, before the new page has settled.
  expect(document.activeElement).toBe(document.body)
  await settled(login.layer)
  // The covered page must also refuse a focus that is asked for later.
  field.focus()
  expect(document.activeElement).toBe(document.body)
  const game = navigator.toNamed('/game', GAME)
  await settled(game.layer)
  // A covered page is hidden by style and keeps its elements, which is why the typed text and the
  // scroll position can survive.
  expect(getComputedStyle(elementOf(root)).contentVisibility).toBe('hidden')

  navigator.remove(login.layer)
  // A layer that is removed without a result resolves with `undefined`, so its opener doesn't wait
  // forever.
  expect([await login, names()]).toEqual([undefined, ['/root', '/game']])
  await vi.waitFor(() => expect(gone.mock.calls).toEqual([['login']]))
  navigator.back()
  // The closing page stays in the document for a while, so this waits until its element has gone.
  await vi.waitFor(() => expect(document.querySelectorAll('.layer').length).toBe(1))
  expect([elementOf(root).inert, field.value, elementOf(root).querySelector('div')!.scrollTop]).toEqual([
    false,
    'typed',
    700,
  ])
})

test('a page below one that slides in gets neither taps nor focus, and does not become inert', async () => {
  const root = elementOf(navigator.layers[0]!)
  const { layer } = navigator.toNamed('/login')
  await nextTick()
  root.querySelector('input')!.focus()
  expect(document.activeElement).toBe(document.body)
  expect(root.firstElementChild!.contains(document.elementFromPoint(20, 20))).toBe(false)
  // `settled` being false proves that the checks above ran during the slide. The page is hidden
  // from screen readers, yet not inert.
  expect([root.ariaHidden, root.inert, layer.settled]).toEqual(['true', false, false])
})

test('a dialog that opens by itself ignores taps until the player has seen it', async () => {
  // Asks which element a tap just inside the heading would hit. Unlike `click()`, this respects
  // what covers the heading and whether it takes pointer events.
  const isTappable = ({ layer }: { layer: Layer }) => {
    const title = elementOf(layer).querySelector('h1')!
    const { x, y } = title.getBoundingClientRect()
    return document.elementFromPoint(x + 5, y + 5) === title
  }
  expect(isTappable({ layer: navigator.layers[0]! })).toBe(true)
  let menu!: Opened
  // This dialog opens inside a click handler, so it counts as asked for by the player. `click()`
  // runs the handler before it returns, so `menu` is set when it is used below.
  addEventListener('click', () => (menu = navigator.dialog(page('menu'))), { once: true })
  document.body.click()
  await settled(menu.layer)
  expect(isTappable(menu)).toBe(true)
  const prize = navigator.dialog(page('prize'))
  await settled(prize.layer)
  // Without a click before it, a dialog still ignores taps after it has settled, and accepts them
  // only some time later.
  expect(isTappable(prize)).toBe(false)
  await vi.waitFor(() => expect(isTappable(prize)).toBe(true))
})

test('below a modal overlay, nothing gets the focus', async () => {
  // Destructuring reads `inert` now, before any overlay is shown. `isInert` reads it anew at each
  // call, from whatever layer is then on top.
  const { inert } = elementOf(navigator.layers[0]!)
  const isInert = () => elementOf(navigator.top!).inert
  const update = overlays.show(page('update'), {}, { modal: true })
  // The toast lies above the modal overlay but isn't modal itself. The page must stay inert
  // although the newest overlay would allow focus.
  const toast = overlays.show(page('toast'), {})
  await nextTick()
  expect([inert, isInert()]).toEqual([false, true])
  // A layer that is opened while the modal overlay is shown must become inert too.
  navigator.dialog(page('opened meanwhile'))
  await nextTick()
  expect(isInert()).toBe(true)
  update.close()
  await nextTick()
  expect(isInert()).toBe(false)
  toast.close()
})

test('the next page is drawn while the closing one slides out, and slides in afterwards', async () => {
  const { layer } = navigator.toNamed('/login')
  await settled(layer)
  const start = performance.now()
  void backThenToNamed('/game', GAME)
  // Polls every 5 ms, to catch the new page soon after it enters the stack, while it is still
  // invisible.
  await vi.waitFor(() => expect(names()).toEqual(['/root', '/game']), { interval: 5 })
  const next = navigator.top!
  await nextTick()
  expect(elementOf(next).textContent).toContain('game')
  const isSeen = () => getComputedStyle(elementOf(next)).opacity !== '0'
  while (!isSeen()) await new Promise(requestAnimationFrame)
  // The new page is in the document early but has opacity 0. More than 190 ms must pass from the
  // start until it is seen, so it can't have appeared together with the call.
  expect(performance.now() - start).toBeGreaterThan(190)
})

test('a controller may be there before the view of its page, and never outlives it', async () => {
  let arrive = (_: typeof Controller) => {}
  // Each load puts its own resolver into `arrive`, so the test decides when the controller's class
  // is there.
  const load = () => new Promise<never>((done) => (arrive = done as never))
  const begin = controllerFirst('Early' as never, load)
  // The view never arrives, so a controller that gets registered can't have waited for it.
  addRoutes({ '/game': { view: () => new Promise<never>(() => {}), begin } })
  const isThere = () => locator.isRegistered('Early' as never)
  // In the first round the class arrives while the page is open, and is registered until the page
  // closes. In the second the page is closed first, and the late class must not be registered at
  // all.
  for (const isClosed of [false, true]) {
    const { layer } = navigator.toNamed('/game', GAME)
    if (isClosed) layer.close()
    arrive(class extends Controller {} as never)
    // A timer runs after the pending promise callbacks, so a wrong registration would be visible
    // by now.
    await new Promise((done) => setTimeout(done))
    expect(isThere()).toBe(!isClosed)
    layer.close()
    await vi.waitFor(() => expect(isThere()).toBe(false))
  }
})

test('the back key closes the topmost layer that allows it, and leaves the last page', () => {
  const dialog = navigator.dialog(page('sure?'), {}, { mayGoBack: () => false })
  // `systemBack` returns true although nothing closes: the dialog refuses, but the key counts as
  // handled.
  expect([navigator.systemBack(), names()]).toEqual([true, ['/root', null]])
  // `close` doesn't ask `mayGoBack`, which only concerns going back.
  dialog.layer.close()
  const game = navigator.toNamed('/game', GAME)
  const sheet = navigator.sheet(page('rules'))
  // Closing a layer a second time must not close another one.
  game.layer.close()
  game.layer.close()
  expect(names()).toEqual(['/root', null])
  // The first call closes the sheet. The second finds only '/root', leaves it open and returns
  // false.
  expect([navigator.systemBack(), navigator.systemBack(), names()]).toEqual([true, false, ['/root']])
  sheet.layer.close()
  expect(names()).toEqual(['/root'])
})

test('a tap beside a dialog closes it, one beside a firm dialog does not', async () => {
  const firm = navigator.dialog(page('firm'), {}, { dismissible: false })
  const loose = navigator.dialog(page('loose'))
  // The callback throws as long as the mask isn't drawn, and `waitFor` then tries again.
  await vi.waitFor(() => elementOf(loose.layer).querySelector<HTMLElement>('.mask')!.click())
  // The firm dialog lies below the loose one, but `click()` goes straight to the element, whatever
  // covers it.
  elementOf(firm.layer).querySelector<HTMLElement>('.mask')!.click()
  expect(navigator.top).toBe(firm.layer)
})

test('a dialog has the name of its heading and the focus, which it gives back', async () => {
  const opener = elementOf(navigator.layers[0]!).appendChild(document.createElement('button'))
  opener.focus()
  // The heading is missing at first, so the dialog must take the focus without it, and take its
  // name once it appears.
  const question = ref('')
  const { layer } = navigator.dialog(defineComponent(() => () => question.value && h('h2', question.value)))
  await vi.waitFor(() => expect(document.activeElement).toBe(elementOf(layer)))
  question.value = 'Sure?'
  await expect.element(browser.getByRole('dialog', { name: 'Sure?' })).toBeVisible()
  layer.close()
  await vi.waitFor(() => expect(document.activeElement).toBe(opener))
})

test('the focus goes back although the button that was pressed has gone, also with a drawer', async () => {
  const tile = elementOf(navigator.layers[0]!).appendChild(document.createElement('div'))
  tile.tabIndex = 0
  const press = (place: Element) => {
    const button = place.appendChild(document.createElement('button'))
    button.focus()
    return button
  }
  const play = press(tile)
  const game = navigator.toNamed('/game', GAME).layer
  // The button that had the focus is gone when the game closes, so the focus must go to `tile`,
  // the nearest element around it that can take it.
  play.remove()
  game.close()
  await vi.waitFor(() => expect(document.activeElement).toBe(tile))

  const menu = press(tile)
  const drawer = navigator.popup(page('drawer')).layer
  await vi.waitFor(() => press(elementOf(drawer)))
  drawer.close()
  // Opened right after the drawer was closed. The focus must finally return to `menu`, not to the
  // button inside the drawer, which disappears with it.
  const login = navigator.toNamed('/login').layer
  await settled(login)
  login.close()
  await vi.waitFor(() => expect(document.activeElement).toBe(menu))
})

test('Escape closes what the back key does, but for a word that is being composed', () => {
  onBackKey(() => navigator.systemBack())
  const press = (more?: KeyboardEventInit) =>
    document.body.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true, ...more }),
    )
  navigator.popup(page('drawer'))
  // While a word is being composed, Escape belongs to the input method, so the drawer stays.
  press({ isComposing: true })
  expect(names()).toEqual(['/root', null])
  press()
  expect(names()).toEqual(['/root'])
  press()
  expect(names()).toEqual(['/root'])
})

test('a second tap on what has just closed does not reach the page below', async () => {
  const { layer } = navigator.dialog(page('done'))
  await settled(layer)
  const at = () => document.elementFromPoint(180, 300)!.closest('.layer')
  const shown = elementOf(layer)
  expect(at()).toBe(shown)
  layer.close()
  await nextTick()
  // The closing dialog still catches taps, so the second tap of a double tap ends there. Once it
  // has gone, the page below is reached.
  expect(at()).toBe(shown)
  await vi.waitFor(() => expect(at()).toBe(elementOf(navigator.top!)))
})

test('a tap where a closing page has already slid away does not reach the page below', async () => {
  const { layer } = navigator.toNamed('/login')
  await settled(layer)
  // Gives the text of the page under the point, or `undefined` if the point hits no content of a
  // layer.
  const reached = () => document.elementFromPoint(20, 300)!.closest('.layer > *')?.textContent
  const shown = elementOf(layer)
  layer.close()
  await nextTick()
  // Moves the closing page aside by hand, so that the point at x = 20 is free without waiting for
  // the animation.
  shown.style.translate = '100px'
  expect(reached()).toBeUndefined()
  await vi.waitFor(() => expect(reached()).toContain('root'))
})

test('a dialog whose view fails goes away, and its error is reported', async () => {
  const reported = vi.fn()
  // The setup has already rendered `Layers`. It is unmounted here so that it can be rendered again
  // with an error handler.
  cleanup()
  render(Layers, { global: { config: { errorHandler: reported } } })
  // `null` has no `trim`, so that view throws while it is drawn, whereas '5' draws normally.
  const offer = (amount: unknown) => navigator.dialog(defineComponent(() => () => (amount as string).trim()))
  const sound = offer('5')
  expect(await offer(null)).toBeUndefined()
  expect(navigator.top).toBe(sound.layer)
  expect(reported).toHaveBeenCalledWith(expect.any(TypeError), expect.anything(), expect.anything())
})

test('the types refuse props that a view does not take, and know what it closes with', () => {
  const Picker = defineComponent((_: { from: string; onClose?: (day: Date) => void }) => () => h('i'))
  // The result type comes from the parameter of `onClose`. `undefined` is added because a layer
  // may close without a result.
  expectTypeOf(navigator.popup(Picker, { from: 'today' })).resolves.toEqualTypeOf<Date | undefined>()
  const late = async () => ({ default: Picker })
  // @ts-expect-error `from` is misspelt.
  navigator.dialog(late, { form: 'today' })
  // @ts-expect-error `from` is missing.
  navigator.dialog(late)
})

test('the record of the stack follows pushes, pops, removals and replacements', () => {
  // The observer is one shared instance, so the listener has to be removed at the end of the test.
  const observer = InAppNavigatorObserver._instance
  const routes = () => observer.routes.map((route) => route.name)
  const pops: (string | null | undefined)[] = []
  const listener = { didInAppRoutePop: (_: Layer, previous: Layer | null) => pops.push(previous?.name) }
  observer.listeners.push(listener)
  navigator.toNamed('/game', GAME)
  navigator.toNamed('/login')
  navigator.toNamed('/game', GAME)
  navigator.toNamed('/login?from=share')
  navigator.popup(page('suggestions'), {}, { quiet: true }).layer.close()
  observer.removeRoute('/login')
  observer.removeDuplicatePage('/game')
  // '/login' matches by its whole name, so '/login?from=share' stays, and one of the two '/game'
  // pages goes.
  expect(routes().slice(-2)).toEqual(['/game', '/login?from=share'])
  navigator.back()
  // The quiet popup has left no trace in `pops`: only `back` is reported, with '/game' as the page
  // below.
  expect([pops, observer.currentRouteName]).toEqual([['/game'], '/login?from=share'])
  navigator.replace(navigator.layers[0]!, '/login')
  // The two orders differ: the stack puts '/login' in the place of '/root' at the bottom, while
  // the record adds it at the end.
  expect([names(), routes()]).toEqual([
    ['/login', '/game'],
    ['/game', '/login'],
  ])
  observer.removeListener(listener)
})
