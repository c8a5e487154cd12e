/*
 * Feeds server-style JSON to the lobby's records through `fromJson` and checks what they derive
 * from it. The cases cover the play model, the JSON round trip of a game, the handling of wrong
 * values, ids too big for a number, copying, and a tab's badge and icons. Each test builds its own
 * records; the clock is the one thing shared between them.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { JackpotInfo } from '@/api/home/small_home_beans'
import { GameRecommendBean, HomeGameBean, HomeMerchantsBean } from './home_game_bean'
import { HomeTabMenuBean } from './home_tabmenu_bean'
import { GameList } from './operation_config'

// Puts the real clock back after each test, since the badge test freezes it.
afterEach(() => void vi.useRealTimers())

// The two classes read the same configuration differently. `HomeGameBean` turns whatever it finds
// into text, so a missing `model` becomes the text "undefined" and unreadable JSON gives null.
// `GameList` accepts a string only, so the number 2 falls back to "1".
test.each([
  ['{"model" : "2"}', '2', '2'],
  ['{"model": 2}', '2', '1'],
  ['{}', 'undefined', '1'],
  ['[2]', null, '1'],
  ['{"model"', null, '1'],
  ['', null, '1'],
  [null, null, '1'],
])('a game configured as %s has the play model %s; promoted, %s', (gameConfig, model, promotedModel) => {
  expect(HomeGameBean.fromJson({ gameConfig }).model).toBe(model)
  expect(GameList.fromJson({ gameConfig }).model).toBe(promotedModel)
})

test('a game of a ranking can be stored in the history, and read from it', () => {
  const ranked = GameList.fromJson({ baseId: 12, gameName: 'Koi', gameConfig: '{"model":"2"}', status: 2 })
  const game = HomeGameBean.fromJson(JSON.parse(JSON.stringify(ranked)))
  game.isFavoutied = true
  const stored = JSON.stringify(game)
  // The pattern finds a `model` key of the record itself. The one inside `gameConfig` is escaped
  // as `model\":` and doesn't match, so the configuration may stay, and the model is derived from
  // it again on reading.
  expect(stored).not.toMatch(/isFavoutied|model":/)
  expect(HomeGameBean.fromJson(JSON.parse(stored))).toMatchObject({
    baseId: 12,
    gameName: 'Koi',
    status: 2,
    model: '2',
    isFavoutied: false,
  })
})

test('one wrong value fails a section; a gap in it stays', () => {
  const section = (games: unknown[]) => GameRecommendBean.fromJson({ gameRecommendationsAlgorithmVO: games })
  expect(section([null, { baseId: 1 }]).gameRecommendationsAlgorithmVO).toMatchObject([null, { baseId: 1 }])
  // Values aren't converted: a numeric string where a number belongs throws, and so does an entry
  // that isn't an object.
  expect(() => section([{ baseId: '1' }])).toThrow(TypeError)
  expect(() => section([5])).toThrow(TypeError)
})

test('an id beyond 2^53 fails neither the tabs nor a pushed jackpot', () => {
  // Must be a bigint literal, because a number would be rounded above 2^53.
  const id = 1234567890123456789n
  expect(HomeTabMenuBean.fromJson({ id }).id).toBe(id)
  expect(JackpotInfo.fromJson({ jackpotActivityId: id }).jackpotActivityId).toBe(id)
})

test('ticking a copy of a provider leaves the provider alone', () => {
  const provider = HomeMerchantsBean.fromJson({ gameMerchantId: '7' })
  provider.isSelect = true
  const copy = provider.clone()
  expect(copy).toMatchObject({ gameMerchantId: '7', isSelect: true })
  copy.isSelect = false
  expect(provider.isSelect).toBe(true)
})

test('a tab shows its badge strictly within its days, and the icons of its kind', () => {
  // Months count from 0, so this is noon on 5 March 2026, halfway through `days`.
  vi.useFakeTimers({ now: new Date(2026, 2, 5, 12) })
  const tab = (json: object) => HomeTabMenuBean.fromJson({ icon: 'menu:slots-normal', ...json })
  const days = { displayCycleStartTime: '2026-03-05 00:00:00', displayCycleEndTime: '2026-03-06 00:00:00' }
  const badge = (json: object) => tab({ tabMenuMinIcon: '1', ...days, ...json }).badge
  expect([badge({}), badge({ tabMenuMinIcon: '2' }), badge({ tabMenuMinIcon: 'x' })]).toEqual([
    'HOT',
    'NEW',
    '',
  ])
  // A start equal to the present moment is not yet past, so there is no badge.
  expect(badge({ displayCycleStartTime: '2026-03-05 12:00:00' })).toBe('')
  // A missing or unreadable end becomes NaN, and every comparison with NaN is false.
  expect(badge({ displayCycleEndTime: null })).toBe('')
  expect(badge({ displayCycleEndTime: 'soon' })).toBe('')

  const icons = ({ iconType, normalIcon, highlightIcon }: HomeTabMenuBean) => [
    iconType,
    normalIcon,
    highlightIcon,
  ]
  expect(icons(tab({ tabMenuIcon: '' }))).toEqual(['svg', 'menu:slots-normal', 'menu:slots-active'])
  expect(icons(tab({ tabMenuIcon: 'a.jpeg' }))).toEqual(['png', 'a.jpeg', 'a.jpeg'])
  // The ending is matched in lower case only, so "a.PNG" counts as svg and `icon` is used. That
  // has no "normal" to replace, hence no highlighted icon.
  expect(icons(tab({ tabMenuIcon: 'a.PNG', icon: 'menu:slots' }))).toEqual(['svg', 'menu:slots', ''])
})
