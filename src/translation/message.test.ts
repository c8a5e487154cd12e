/*
 * Tests how texts are looked up, loaded and filled in. The language is state shared by the whole
 * module, so each test sets it first. The Khmer file and the connection are simulated, which lets
 * a test have loading fail and later succeed.
 */
import { computed } from 'vue'
import { expect, test, vi } from 'vitest'
import { isRightToLeft, locale, setLocale, StringTranslationArgs, tr, trArgs, trNamed } from './message'
import zh from './zh_CN.json'

/**
 * Vitest moves the mocks above the imports, so the state they share has to be hoisted too.
 */
const connection = vi.hoisted(() => ({ isUp: false, returns: () => {} }))
vi.mock('./km.json', () => {
  if (connection.isUp) return { default: { common_save: 'រក្សាទុក' } }
  throw new Error('no connection')
})
vi.mock('@/platform/connectivity', () => ({
  // Keeps the work instead of running it, so the test decides when the device is online again.
  onceConnected: (work: () => void) => (connection.returns = work),
}))

const { trCurlyArg, trCurlyArgs } = StringTranslationArgs

// "TW" shows that the country doesn't affect the choice of texts. "constructor" shows that names
// inherited by every object aren't mistaken for keys.
test.each([
  ['zh', 'CN', 'chat_people_together', zh.chat_people_together],
  ['zh', 'TW', 'chat_people_together', zh.chat_people_together],
  ['zh', 'CN', 'varez_multiple_loading', 'loading'],
  ['zh', 'CN', 'home_multiple_new1', '最新'],
  ['zh-hk', 'HK', 'chat_people_together', 'People Playing Together'],
  ['tl', 'PH', 'common_save', 'Save'],
  ['th', 'TH', 'start_date', 'Start date'],
  ['th', 'TH', 'Commit failure', 'ดำเนินการล้มเหลว'],
  ['en', 'US', 'Commit failure', 'Commit failure'],
  ['th', 'TH', 'Live Support', 'Live Support'],
  ['th', 'TH', 'constructor', 'constructor'],
  ['', '', 'policies_responsible_gambling', 'Policies & Responsible Gambling'],
])('in %s_%s, %s reads %s', async (language, country, text, expected) => {
  await setLocale(language, country)
  expect(tr(text)).toBe(expected)
})

test('open pages follow a change of language', async () => {
  await setLocale('en', 'US')
  const label = computed(() => `${locale.country} ${tr('common_all')}`)
  expect(label.value).toBe('US All')
  await setLocale('zh', 'CN')
  expect(label.value).toBe(`CN ${zh.common_all}`)
})

test('a catalogue that arrives late does not undo a newer choice', async () => {
  // Not awaited, so that English is chosen while Thai is still loading.
  const slow = setLocale('th', 'TH')
  await setLocale('en', 'US')
  // Lets the late catalogue arrive before the check, which would otherwise prove nothing.
  await slow
  expect([locale.language, tr('common_save')]).toEqual(['en', 'Save'])
})

test('English is shown if a catalogue cannot be loaded, until the device is online again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await setLocale('km', 'KH')
  expect([locale.language, tr('common_save')]).toEqual(['km', 'Save'])
  connection.isUp = true
  // Makes the next import run the mock again instead of reusing the failed one.
  vi.resetModules()
  connection.returns()
  // `returns` gives no promise for the new attempt, so the text is polled.
  await vi.waitFor(() => expect(tr('common_save')).toBe('រក្សាទុក'))
})

test('values fill the placeholders as they are', async () => {
  await setLocale('en', 'US')
  const jackpot = 'sys_multiple_pusher_push_jackpot_betting_ranking_title_l2'
  // "$1", "$&" and "$'" have a special meaning in replacement strings and must come out literally.
  // Missing values leave their placeholder, and surplus ones are ignored. `trCurlyArg` skips
  // "{活动名称}" because `\w` matches no Chinese characters.
  const cases = [
    [trArgs('freeSpin_multiple_myOnly', ['%s', '20']), 'Only %s to cash out 20'],
    [trArgs('freeSpin_multiple_myOnly', ['$1']), 'Only $1 to cash out %s'],
    [
      trNamed('push_tip_receive_desc', { amount: '$&', username: '{amount}' }),
      'You received $& from {amount}',
    ],
    [trNamed('{a} and {a}, {b}', { a: 1 }), '1 and 1, {b}'],
    [trNamed(jackpot, { 活动名称: 'Gold' }), 'From Gold jackpot bonus share:'],
    [trCurlyArg(jackpot, 'Gold'), 'From {活动名称} jackpot bonus share:'],
    [
      trCurlyArg('wallet_order_tips', "$'"),
      "$' will provide you with safe and trustworthy financial protection.",
    ],
    [
      trCurlyArgs('chat_chat_limit_reached', ['USD', '100', 'x']),
      'Enable chat after betting turnover USD 100',
    ],
  ]
  for (const [text, expected] of cases) expect(text).toBe(expected)
})

test('outdated language codes are replaced by the current ones', async () => {
  await setLocale('iw', 'IL')
  // "in" becomes "id", which is written left to right.
  expect([locale.language, isRightToLeft(), isRightToLeft('ur'), isRightToLeft('in')]).toEqual([
    'he',
    true,
    true,
    false,
  ])
})
