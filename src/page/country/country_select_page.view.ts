/*
 * Opens the page for countries and languages in a real browser and reads its rows as list items.
 * The first test picks a language and follows the effects: the result of the promise, the text of
 * the page below, the event and the stored preferences. The second looks at the order of the
 * countries. Layers and locale outlive a test, so both are reset after each.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { defineComponent, h } from 'vue'
import { RegisterType } from '@/api/account/register_type'
import { EventBusUtils } from '@/kernel/event_bus'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { HttpService } from '@/network/http_service'
import { session } from '@/session/session'
import { setLocale, tr } from '@/translation/message'
import { showCountryPage } from './show_country_page'

/**
 * Its text comes from `tr`, so it shows whether a page that is already open follows a change of
 * language.
 */
const Below = defineComponent(() => () => h('p', tr('common_confirm')))

beforeAll(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  locator.put('HttpService', () => new HttpService())
})
beforeEach(async () => {
  navigator.to(Below)
  await render(Layers)
})
afterEach(async () => {
  // Closes from the top down until no layer is left, so that the next test starts with `Below`
  // alone.
  while (navigator.layers.length) navigator.remove(navigator.top!)
  // The first test leaves the app in Spanish.
  await setLocale('en', '')
})

const names = () =>
  page
    .getByRole('listitem')
    .elements()
    .map((row) => row.textContent.trim())

test('languages have their own names, and a chosen one is used at once on all pages', async () => {
  // `xx` has no entry in the language table, so three rows are expected for four codes.
  session.site.languageCodes = 'en,es,ar,xx'
  const changed = vi.fn<(data: unknown) => void>()
  const end = EventBusUtils.listen({ updateLocale: changed })
  const chosen = showCountryPage('English', { isLanguage: true, title: 'user_select_language' })
  // Polls because the page is imported only when it is opened.
  await expect.poll(names).toEqual(['English', 'Español', 'العربية'])
  await page.getByText('Español').click()
  expect(await chosen).toMatchObject({ name: 'Español', flagUrl: 'Link-es-iconify-icon.svg' })
  await expect.element(page.getByText('Confirmar')).toBeVisible()
  await vi.waitFor(() => expect(changed).toBeCalledWith({ language: 'es', country: 'ES' }))
  expect(['language', 'languageName', 'countryCode'].map((key) => KxSharedPrefsUtil.getString(key))).toEqual([
    'es',
    'Español',
    'ES',
  ])
  end()
})

test('by default, the page offers the countries whose players can register', async () => {
  void showCountryPage('India', { registerType: RegisterType.phone })
  // India is the current choice, so it is expected ahead of countries that precede it in the
  // alphabet.
  await expect.poll(() => names().slice(0, 3)).toEqual(['India', 'Argentina', 'Bangladesh'])
})
