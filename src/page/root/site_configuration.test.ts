/*
 * Runs `SiteConfiguration` with stubbed requests for the site and a fake wallet, and checks which
 * language is shown, which requests are repeated after a failure, and when. Tests that call
 * `getHallPlatform()` directly use the controller without starting it. Those that depend on events
 * or on the phone's language start it first, because `onInit()` adds the listeners, and close it
 * at the end.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { VipUserInfoBean } from '@/api/vip/vip_beans'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, Controller, startController } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { preferencesStore } from '@/platform/stores'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { changeLanguage, languageRow } from '@/translation/language_table'
import { locale, setLocale } from '@/translation/message'
import { SiteConfiguration } from './site_configuration'

/**
 * Waits for the site like a wallet request that depends on it, so a failed site request makes this
 * one fail too. Without a `site` it answers at once.
 */
const getAreaBean = vi.fn(async (site?: Promise<unknown>) => {
  await site
  return new VipUserInfoBean({ vipLevel: 3 })
})
class Wallet extends Controller {
  areaCurrency = { getAreaBean }
  state = { selectedCurrency: '' }
}
const loadRest = vi.fn<() => void>()

let site: SiteConfiguration
beforeEach(() => {
  preferencesStore.set = async () => {}
  vi.spyOn(console, 'debug').mockReturnValue()
  locator.put('WalletController', () => new Wallet() as never)
  session.user = new UserModel({ id: 7, token: 'token' })
  site = new SiteConfiguration(loadRest)
})
// Clearing the mocks resets their recorded calls, because `getAreaBean` and `loadRest` are shared
// by the tests, which compare exact counts.
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
  locator.clear()
  session.user = new UserModel()
})

// The columns are the saved language, the offered ones, the site's default and the expected
// result. In the first row `pt` is offered and already saved, so nothing is switched. In the
// second `vi` isn't offered, so the default `pt` wins. In the third the list has no comma, so it
// doesn't count as a choice, and `en` is used.
test.each([
  ['pt', 'en,pt', 'en', 'pt'],
  ['vi', 'en,pt', 'pt', 'pt'],
  // A site with a single language is always shown in that one.
  ['pt', 'en', 'en', 'en'],
])(
  'a player who reads %s sees a site in %s, by itself %s, in %s',
  async (saved, languageCodes, own, shown) => {
    await KxSharedPrefsUtil.setString('language', saved)
    await setLocale(saved, '')
    const bean = new HallPlatformBean({ languageCodes, languageCode: own })
    vi.spyOn(site.repository, 'getHallPlatform').mockResolvedValue(bean)
    await site.getHallPlatform()
    expect([locale.language, KxSharedPrefsUtil.getString('languageCode') ?? saved]).toEqual([shown, shown])
  },
)

test('the texts follow the phone, until the player has chosen a language', async () => {
  let changed = () => {}
  // Keeps the listener that is registered last, so that `setPhone()` can call it. The stub has to
  // be in place before the controller starts.
  vi.stubGlobal('addEventListener', (_: string, heard: () => void) => (changed = heard))
  session.site = new HallPlatformBean({ languageCodes: 'en,es,pt', languageCode: 'en' })
  startController(site)
  const setPhone = (language: string) => {
    vi.stubGlobal('navigator', { language })
    changed()
  }
  setPhone('es-MX')
  await vi.waitFor(() => expect(locale.language).toBe('es'))
  // The site has no Hindi texts.
  setPhone('hi-IN')
  await vi.waitFor(() => expect(locale.language).toBe('en'))
  await changeLanguage(languageRow('pt')!, true)
  setPhone('es-MX')
  // The language must stay the same here, so there is no change to wait for. A turn of the timers
  // gives the pending promises time to run before the check.
  await new Promise((done) => setTimeout(done))
  expect(locale.language).toBe('pt')
  closeController(site)
  vi.unstubAllGlobals()
})

// The first reload fails and must leave the old configuration in place. The error in the console
// shows that the failure has been handled, so the address is checked only after it.
test('a new address of the site is loaded when the app returns from the background', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const [old, moved] = ['https://old.test', 'https://new.test'].map(
    (showDomain) => new HallPlatformBean({ showDomain }),
  )
  const fetch = vi.spyOn(site.repository, 'getHallPlatform').mockRejectedValueOnce(new Error('No line'))
  session.site = old!
  startController(site)
  EventBusUtils.fire('app-onShow')
  await vi.waitFor(() => expect(console.error).toHaveBeenCalled())
  expect(session.site.showDomain).toBe('https://old.test')
  fetch.mockResolvedValue(moved!)
  EventBusUtils.fire('app-onShow')
  await vi.waitFor(() => expect(session.site.showDomain).toBe('https://new.test'))
  closeController(site)
})

test('loading the wallet is retried after a failure', async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(site.repository, 'getHallPlatform').mockResolvedValue(new HallPlatformBean({ languageCode: 'en' }))
  getAreaBean.mockRejectedValueOnce(new Error('refused'))
  await site.getHallPlatform()
  // The site answers, so the wallet alone is retried, 3 seconds after its failure. A second
  // failure would lead to another attempt 6 seconds later, at 9 seconds, which is still within
  // these 10.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(getAreaBean).toHaveBeenCalledTimes(2)
  expect(site.vipUserInfo?.vipLevel).toBe(3)
})

test('offline, only the site is retried; once it answers, the other requests follow', async () => {
  vi.useFakeTimers()
  const renew = vi.fn()
  const end = EventBusUtils.listen({ network: renew })
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
  const fetch = vi.spyOn(site.repository, 'getHallPlatform').mockRejectedValue(new Error('No line'))

  await site.getHallPlatform()
  await vi.advanceTimersByTimeAsync(5000)
  // The one wallet call was made along with the first site request and failed with it. Its own
  // retry after 3 seconds does nothing, because the failure of the site is still noted.
  expect([renew, getAreaBean].map(({ mock }) => mock.calls.length)).toEqual([0, 1])
  expect(site.vipUserInfo).toBeNull()

  fetch.mockResolvedValue(new HallPlatformBean({ languageCode: 'en' }))
  await vi.advanceTimersByTimeAsync(1000)
  expect(site.vipUserInfo?.vipLevel).toBe(3)
  await site.getHallPlatform()
  // The wallet's calls are the failed one, the one when the site answered again, and the one of
  // this last load. The other requests and the `network` event come only once, because the noted
  // failure was cleared when the site answered.
  expect([renew, loadRest, getAreaBean].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 3])
  end()
})
