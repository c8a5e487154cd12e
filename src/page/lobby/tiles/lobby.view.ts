/*
 * Renders the lobby's tiles, sections, strips and tab menu in a real browser, because the tests
 * depend on layout, scrolling, snapping and image loading. Before each test, a new HomeController
 * and WalletController are put in the locator, so no open tile or locked game carries over. After
 * it, the locator is emptied and the direction of the document is set back. Most tests click or
 * scroll, wait for Vue or the browser, and then read the resulting elements.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { h, nextTick, reactive } from 'vue'
import { GameRecommendBean, HomeGameBean } from '@/api/lobby/home_game_bean'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import FavouriteFliterWidget from '../favourite_fliter_widget.vue'
import { HomeTabMenuModel } from '../home_tab_menu_model'
import HomeTabMenuTye2Widget from '../home_tab_menu_tye2_widget.vue'
import GameSlotList from './game_slot_list.vue'
import { tapPopularGame, type tapType } from './game_taps'
import PolularGameItem from './polular_game_item.vue'
import TileStrip from './tile_strip.vue'

/**
 * Ids count from 1, because the tap handlers use 0 for a game without an id. All covers share one
 * image.
 */
const games = (count: number) =>
  Array.from({ length: count }, (_, i) => new HomeGameBean({ baseId: i + 1, img: '/favicon.svg' }))

/**
 * `filterBaseId` is the id of the open tile as text, and '' when none is open.
 */
class Home extends Controller {
  filterBaseId = ''
  merchantGameList = [1, 2].map(
    (baseId) =>
      new HomeGameBean({ baseId, gameMerchantName: 'Maker', merchantImg: '/assets/common/arrow_back.svg' }),
  )
  /**
   * These numbers are not the places where the providers end up: the section test finds them at 2
   * and 4.
   */
  tabs = { getVideoTypeMerchantIndex: () => [2, 5] }
}
class Wallet extends Controller {
  locked: number[] = []
  isLockedGame = (id: number) => this.locked.includes(id)
}
/**
 * Kept outside the hook so that a test can lock games in the controller of its own run.
 */
let wallet: Wallet

beforeEach(() => {
  locator.put('HomeController', () => new Home() as never)
  wallet = locator.put('WalletController', () => new Wallet() as never) as unknown as Wallet
})
// The direction belongs to the whole document, so a test in 'rtl' would otherwise also turn the
// layout of the next one.
afterEach(() => {
  locator.clear()
  document.documentElement.dir = 'ltr'
})

const tile = (game: HomeGameBean) =>
  h('div', { style: 'width: 109px; height: 156px' }, [h(FavouriteFliterWidget, { game })])

test('only one tile is open, and no other is rendered again', async () => {
  const updated = vi.fn<(element: Element) => void>()
  const { container } = await render(() => games(9).map(tile), {
    global: {
      mixins: [
        {
          // A global mixin adds this hook to each component, which tells the test whose root
          // element was rendered again.
          updated() {
            updated(this.$el)
          },
        },
      ],
    },
  })
  const tiles = [...container.querySelectorAll<HTMLElement>('.game-tile')]
  // Returns the places of the tiles that are open after the tap: `[2]` if only the third one is.
  const tap = async (i: number) => {
    tiles[i]!.click()
    await nextTick()
    return tiles.flatMap((each, i) => (each.querySelector('.open-tile') ? [i] : []))
  }
  expect(await tap(2)).toEqual([2])
  // Drops the updates from the first tap, so that only those of moving from tile 2 to tile 5 are
  // counted.
  updated.mockClear()
  expect(await tap(5)).toEqual([5])
  // A set, because one tile may update more than once. The other seven tiles must not appear in
  // it.
  expect(new Set(updated.mock.calls.flat())).toEqual(new Set([tiles[2], tiles[5]]))
  expect(await tap(5)).toEqual([])
})

test('a reused tile shows a cached cover at once, and never that of its previous game', async () => {
  // The same picture under two addresses: the browser treats them as different images, so loading
  // the first doesn't put the second in its cache.
  const [seen, fresh] = ['a', 'b'].map(
    (name) => new HomeGameBean({ img: `/assets/common/arrow_back.svg?${name}` }),
  )
  const state = reactive({ game: seen! })
  const { container } = await render(() => tile(state.game))
  const cover = () => container.querySelector('img')!
  // The first cover must have loaded, or the last check would not be about a cached image.
  await vi.waitFor(() => expect(cover().naturalWidth).toBeGreaterThan(0))
  // Swaps the game while the component stays, and looks after a single tick, before a new image
  // has had time to load.
  const isVisibleFor = async (game: HomeGameBean) => {
    state.game = game
    await nextTick()
    return cover().style.visibility !== 'hidden'
  }
  expect(await isVisibleFor(fresh!)).toBe(false)
  await vi.waitFor(() => expect(cover().style.visibility).toBe(''))
  expect(await isVisibleFor(seen!)).toBe(true)
})

// The RTP is 100 minus `killRate`, with two decimals: 3.456 gives 96.54%. It is left out if the
// rate is null or not a number. Model 2 adds the demo button, a locked game shows a message in
// place of the buttons, and a game of status 2 doesn't open at all.
test.each<[Partial<HomeGameBean>, string | undefined]>([
  [{ killRate: '3.456', gameConfig: '{"model": 2}' }, 'RTP:96.54%DemoPlay'],
  [{ killRate: null, gameConfig: '{"model": 1}' }, 'Play'],
  [{ killRate: 'unknown' }, 'Play'],
  [{ baseId: 7, killRate: '2' }, 'RTP:98.00%This game is temporarily unavailable'],
  [{ status: 2 }, undefined],
])('the open tile of %o offers %s', async (fields, text) => {
  wallet.locked = [7]
  const { container } = await render(() => tile(new HomeGameBean(fields)))
  container.querySelector<HTMLElement>('.game-tile')!.click()
  await nextTick()
  const shown = container.querySelector('.open-tile')?.textContent
  // Only the start is compared, because more text may follow the buttons. `undefined` means that
  // there must be no open tile.
  expect(text ? shown?.startsWith(text) : shown === undefined).toBe(true)
})

test('a popular game has buttons even during a maintenance', async () => {
  const list = reactive({ filterBaseId: '' })
  const game = new HomeGameBean({ baseId: 3, status: 2, isRemark: true })
  // The real handler changes the reactive `list`, and this in turn opens the tile: after the tap,
  // `filterBaseId` is '3'.
  const onTap = (kind: tapType) => tapPopularGame(list, game, kind)
  const { container } = await render(PolularGameItem, { props: { game, controller: list, onTap } })
  container.querySelector<HTMLElement>('.game-tile')!.click()
  await nextTick()
  expect(container.querySelectorAll('.heart, .tip')).toHaveLength(2)
})

// There are 25 games, more than any count expected here, so the number of places comes from the
// style and not from the supply. The list starts with a null, which the section has to cope with.
test.each([
  [null, 'slots', 9, []],
  [1, 'live-casino', 9, [2, 4]],
  [2, 'slots', 18, []],
  [3, 'slots', 0, []],
])(
  'a section of style %s in %s shows %i places, providers at %j',
  async (displayStyle, slug, count, providers) => {
    const section = new GameRecommendBean({ displayStyle })
    const { container } = await render(GameSlotList, {
      props: { games: [null, ...games(25)], section, sectionName: 'Any', slug },
    })
    // Both values are compared in one go, and again until they match, because the section may not
    // be complete right after the first render.
    await vi.waitFor(() => {
      const tiles = [...container.querySelectorAll('.game-tile')]
      const areMakers = tiles.map((each) => !!each.querySelector('[alt="Maker"]'))
      expect([tiles.length, areMakers.flatMap((isMaker, i) => (isMaker ? [i] : []))]).toEqual([
        count,
        providers,
      ])
    })
  },
)

// 18 items in 2 rows make 9 columns, thus three pages, each 351 pixels wide. From 120 the nearest
// page starts at 0, from 250 at 351, and from 600 at 702.
test.each(['ltr', 'rtl'])('a strip rests at whole pages of three (%s)', async (dir) => {
  document.documentElement.dir = dir
  const { container } = await render(TileStrip, {
    props: { items: games(18), rows: 2 },
    slots: { default: () => h('p') },
  })
  const strip = container.querySelector('.tile-strip')!
  // From right to left, `scrollLeft` starts at 0 and goes down to negative values.
  const sign = dir === 'rtl' ? -1 : 1
  for (const [to, rests] of [
    [120, 0],
    [250, 351],
    [600, 351 * 2],
  ]) {
    strip.scrollLeft = to! * sign
    // The strip can't scroll past its end, so the last page may rest earlier than at its full
    // multiple of 351.
    await vi.waitFor(() =>
      expect(Math.abs(strip.scrollLeft)).toBe(Math.min(rests!, strip.scrollWidth - strip.clientWidth)),
    )
  }
})

test.each(['ltr', 'rtl'])(
  'the selected tab comes to the middle and never leaves the menu (%s)',
  async (dir) => {
    document.documentElement.dir = dir
    const tabs = Array.from({ length: 14 }, (_, i) => new HomeTabMenuModel('', '', '', `Games ${i}`, 'svg'))
    const state = reactive({ selected: 0 })
    const select = (index: number) => (state.selected = index)
    const { container } = await render(() =>
      h('div', { style: 'width: 375px; overflow: clip' }, [
        h(HomeTabMenuTye2Widget, { tabs, selected: state.selected, onSelect: select }),
      ]),
    )
    const menu = container.querySelector('.tab-menu')!
    const tab = menu.children[6] as HTMLElement
    // The distance from the menu's left edge to the centre of the tab, in pixels on the screen, so
    // it changes as the menu scrolls.
    const middle = () => {
      const { left, width } = tab.getBoundingClientRect()
      return left + width / 2 - menu.getBoundingClientRect().left
    }
    tab.click()
    // A precision of -0.5 allows a difference of about 1.6 pixels (10 to the power of 0.5,
    // halved).
    await vi.waitFor(() => expect(middle()).toBeCloseTo(menu.clientWidth / 2, -0.5))

    // Both values lie far beyond the ends, so the browser stops at each end of the menu. Even
    // there, the centre of the selected tab must be less than half a menu's width from the middle,
    // which means inside it.
    for (const to of [-5000, 5000]) {
      menu.scrollLeft = to
      await nextTick()
      expect(Math.abs(middle() - menu.clientWidth / 2)).toBeLessThan(menu.clientWidth / 2)
    }
  },
)
