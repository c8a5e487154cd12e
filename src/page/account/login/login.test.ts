/*
 * Runs the login controller, as the login page and as the page for a forgotten password, against a
 * test operator that records the requests in `sent`. Before a test, the record is emptied and the
 * controllers that the login looks up are registered under `page`; releasing `page` afterwards
 * ends their use, so typed texts and loaded countries don't carry over. The tests type by setting
 * a field's text, wait a tick for the watchers where these matter, then compare the errors or the
 * recorded bodies.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { sleep } from '@/kernel/requests'
import { useOperator } from '@/network/test_operator'
import { AreacodeController } from '@/page/country/kx_areacode_controller'
import { settings } from '@/platform/settings'
import { LoginRegexFormatter } from '../form/login_regex_formatter'
import { LoginController } from './kx_login_controller'

/**
 * Offers neither login ids nor Telegram. The list is filled from the start, so `getLoginType` has
 * nothing to load.
 */
class Root extends Controller {
  loginTypes = [{ type: 'email' }, { type: 'mobile' }, { type: 'google' }]
  async getLoginType() {}
}

const sent = useOperator()
const page = {}

beforeEach(() => {
  // Emptied in place, because `sent` is the very array that the operator adds to.
  sent.length = 0
  locator.put('RootController', () => new Root() as never, undefined, page)
  locator.put('AreacodeController', () => new AreacodeController(), undefined, page)
})
afterEach(() => locator.release(page))

/**
 * The tag is also the locator's key, so both kinds of controller can exist side by side on one
 * page.
 */
const open = (tag: 'login' | 'forgetpassword') =>
  locator.put('LoginController', () => new LoginController(tag, () => {}), tag, page)
/**
 * Until the countries are there, the dialling code is empty and a phone number typed without one
 * passes unchecked. A test that needs the code from the start waits here.
 */
const areas = () => vi.waitUntil(() => locator.find('AreacodeController').countryList.length)

const SPECIAL = 'auth_user_name_error'
const NO_ADDRESS = 'auth_multiple_emailError1_2'

test.each([
  ['', 1, '', ''],
  ['mara', 1, '', NO_ADDRESS],
  ['12345', 1, '', NO_ADDRESS],
  ['123456', 0, 'auth_phone_error', 'auth_phone_error'],
  ['9171234567', 0, '', ''],
  ['+639171234567', 0, '', ''],
  ['+6591234567', 0, '', ''],
  ['mara@kelvo', 0, '', NO_ADDRESS],
  ['mara.cruz@kelvo', 0, '', NO_ADDRESS],
  ['mara@kelvo.test', 0, '', ''],
  ['@mara', 0, "The first character cannot be '@'.", "The first character cannot be '@'."],
  ['.mara', 1, 'auth_account_error2', 'auth_account_error2'],
  ['@mara(', 0, SPECIAL, SPECIAL],
  ['@#', 0, SPECIAL, SPECIAL],
])('the account "%s" is of kind %i', async (account, normal, atLogin, whenForgotten) => {
  await areas()
  const errors = (['login', 'forgetpassword'] as const).map(async (tag) => {
    const logic = open(tag)
    logic.state.account.text = account
    // A watcher checks the account, and it hasn't run yet when the text is set.
    await nextTick()
    expect(logic.normal).toBe(normal)
    return logic.state.accountError
  })
  expect(await Promise.all(errors)).toEqual([atLogin, whenForgotten])
})

test('a phone number is checked with its country, even if that loads late or changes', async () => {
  const logic = open('login')
  logic.state.account.text = '9171234567'
  logic.state.password.text = 'secret'
  await nextTick()
  // No country is loaded yet: the empty code leaves the leading blank, and the number isn't
  // judged.
  expect([logic.displayAccount, logic.state.accountError]).toEqual([' 9171234567', ''])
  // The login itself waits for the countries before it reads the code, so the request carries 63
  // although none was known when the number was typed.
  logic.login()
  await vi.waitUntil(() => !logic.isLoading)
  expect(sent.at(-1)!.body).toContain('"mobileArea":"63"')
  logic.state.account.text = '+6591234567'
  logic.login()
  await vi.waitUntil(() => !logic.isLoading)
  // The code typed with the number wins over the chosen country's 63, and the body has the number
  // without it.
  expect(sent.at(-1)!.body).toMatch(/"account":"91234567",.*"mobileArea":"65"/)
  logic.state.account.text = '9171234567'
  await nextTick()
  expect([logic.displayAccount, logic.state.accountError]).toEqual(['63 9171234567', ''])

  const area = locator.find('AreacodeController')
  // The text stays the same, but `displayAccount` turns from "63 …" into "65 …". The controller
  // watches that, so it checks the number again, which no longer fits.
  area.areacodeChanged(area.countryList.find(({ areaCode }) => areaCode === 'SG')!)
  await nextTick()
  expect([logic.displayAccount, logic.state.accountError]).toEqual(['65 9171234567', 'auth_phone_error'])
  expect(area.countryList.slice(0, 2).map(({ areaCode }) => areaCode)).toEqual(['SG', 'CA'])
})

test('offline, the stored countries are offered', async () => {
  await areas()
  const { server } = settings
  settings.server = 'http://localhost:1'
  // Its own tag keeps this instance apart from the one registered before the test, which has
  // already loaded its countries.
  const offline = locator.put('AreacodeController', () => new AreacodeController(), 'offline', page)
  await vi.waitUntil(() => offline.countryList.length)
  expect([offline.mobileArea, offline.areaCode]).toEqual(['63', 'PH'])
  settings.server = server
})

test('nothing is sent while an input is missing, and only one login at a time', async () => {
  const logic = open('login')
  const logins = () => sent.filter(({ call }) => call === 'POST /api/web/login').length
  // Both inputs are checked before the results are looked at, so one tap marks both.
  logic.login()
  expect([logic.state.accountError, logic.state.passwordError]).toEqual(Array(2).fill('auth_required'))
  logic.state.account.text = 'nobody'
  logic.state.password.text = 'secret'
  logic.login()
  logic.login()
  await vi.waitUntil(() => !logic.isLoading)
  expect(logins()).toBe(1)
})

test("a login's error stays when the countries load after it, and isn't shown for corrected entries", async () => {
  const logic = open('login')
  const { state } = logic
  const area = locator.find('AreacodeController')
  await areas()
  area.mobileArea = ''
  // This is no phone number, so its `displayAccount` doesn't contain the code. Setting the code
  // later therefore doesn't run `accountChanged`, which would clear the error.
  state.account.text = 'demo'
  state.password.text = 'secret'
  logic.login()
  await vi.waitUntil(() => state.passwordError)
  area.mobileArea = '63'
  await nextTick()
  expect(state.passwordError).toBe('The password is wrong')

  logic.login()
  // A request belongs to the entries it was made with. Another password ends the busy state at
  // once, so the next login needn't wait for the old answer.
  state.password.text = 'Demo123'
  expect(logic.isLoading).toBe(false)
  logic.login()
  state.password.text = 'Demo1234'
  await vi.waitUntil(() => sent.filter(({ call }) => call === 'POST /api/web/login').length === 3)
  // A recorded request isn't an answered one yet. The pause gives late answers the time to show an
  // error.
  await sleep(100)
  expect(state.passwordError).toBe('')
})

test('a late check of another account is ignored', async () => {
  const logic = open('forgetpassword')
  logic.state.account.text = 'nobody@kelvo.test'
  await nextTick()
  // `sendCode` stops at an account error, so the first address has to be a complete one.
  void logic.sendCode()
  logic.state.account.text = 'demo@kelvo.test'
  await vi.waitUntil(() => !logic.isLoading)
  expect(logic.state.accountError).toBe('')
})

test('the login page lists the methods that the site offers', () => {
  const { accountHint, triLoginTypes } = open('login')
  expect([accountHint, triLoginTypes]).toEqual(['Email / Phone', ['google']])
})

test("a filter refuses texts that don't match, but allows an empty field and ignores copied blanks", () => {
  // Takes the new text, the old text "a" and the edit that led from one to the other. `null`
  // refuses the edit.
  const filtered = (next: string, edit = {}, pattern = String.raw`^(\S)*$`) =>
    LoginRegexFormatter(pattern)(next, 'a', { text: next, isTyped: false, at: 0, ...edit })
  const typed = (next: string) => filtered(next, { text: next.slice(-1), isTyped: true })
  expect(['ab', 'a b', 'a ', ''].map(typed)).toEqual(['ab', null, null, ''])
  // A copied text loses the blanks around it, but a blank in the middle gets it refused.
  expect(['a b', ' ab\n'].map((next) => filtered(next))).toEqual([null, 'ab'])
  // When a keyboard inserts a copied text, the app sees typing. The blanks around the text are removed all the same.
  expect(filtered('Secret12 ', { isTyped: true })).toBe('Secret12')
  expect(filtered('', {}, String.raw`^\d+$`)).toBe('')
})

// Punctuation is removed from phone numbers, while the hyphen and the dot of an e-mail address
// stay.
test.each([
  ['+63 (917) 123-4567 ', '+639171234567'],
  ['917.123.4567', '9171234567'],
  [' mara-7@kelvo.test', 'mara-7@kelvo.test'],
])('copied into the login, "%s" is %s', (text, account) => {
  const { state } = open('login')
  state.account.paste(text)
  expect(state.account.text).toBe(account)
})
