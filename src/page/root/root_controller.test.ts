/*
 * Checks what the app settles at its start: the language, the recovery from a failed first
 * request, the currency of the wallet and the course of a maintenance. Each test gets a new
 * `RootController`, with spies in place of the server. The session, the locator and the
 * preferences are shared by all tests; `afterEach` resets the player and the locator, but not the
 * site or the preferences, so a test that depends on those sets them first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import {
  AnnouncementBean,
  AnnouncementRepository,
  AnnouncementStatus,
} from '@/api/root/announcement_repository'
import { VipUserInfoBean } from '@/api/vip/vip_beans'
import { VipRepository } from '@/api/vip/vip_repository'
import { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { preferencesStore } from '@/platform/stores'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { locale, setLocale } from '@/translation/message'
import { WalletState } from '../wallet/wallet_state'
import { announcementStatusAt } from './announcement_status'
import { RootController } from './root_controller'

/**
 * Takes the place of the real wallet controller, with just a state and a refresh that fills the
 * list of wallets.
 */
class Wallet extends Controller {
  readonly state = new WalletState()
  // The wallets arrive after the account.
  async doClickWalletRefresh() {
    // The delay leaves the list unfilled at first, so code that reads it without waiting for the
    // refresh fails the test.
    await new Promise((done) => setTimeout(done, 10))
    this.state.walletList = wallets
  }
}
/**
 * The types differ, so the expected type shows which wallet was picked.
 */
const wallets = [
  new WalletInfoBean({ currency: 'PHP', type: 2 }),
  new WalletInfoBean({ currency: 'USDT', type: 1 }),
]

let root: RootController
beforeEach(() => {
  // Keeps the tests from writing to the real storage. This is a plain assignment, which
  // `restoreAllMocks()` doesn't undo.
  preferencesStore.set = async () => {}
  vi.spyOn(console, 'debug').mockReturnValue()
  // Rejects at once, so that no request for the bonus badges leaves the test.
  vi.spyOn(BonusRepository, 'getNewAndRedPoint').mockRejectedValue(new Error('Not here'))
  root = new RootController()
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  // Needed because the constructor of `RootController` puts a `BonusCenterController` into the
  // locator.
  locator.clear()
  session.user = new UserModel()
})

// The saved language wins if the site offers it, as "pt" does in the first row. "vi" isn't
// offered, so the second row falls back to the site's own "pt".
test.each([
  ['pt', 'en,pt', 'en', 'pt'],
  ['vi', 'en,pt', 'pt', 'pt'],
  // A site with a single language always shows its own.
  ['pt', 'en', 'en', 'en'],
])(
  'a player who reads %s sees a site in %s, by itself %s, in %s',
  async (saved, languageCodes, own, shown) => {
    await KxSharedPrefsUtil.setString('language', saved)
    await setLocale(saved, '')
    const site = new HallPlatformBean({ languageCodes, languageCode: own })
    vi.spyOn(root.repository, 'getHallPlatform').mockResolvedValue(site)
    // Leaves the currency out of this test, which is about the language alone.
    vi.spyOn(root, 'getAreaBean').mockResolvedValue()
    session.user = new UserModel({ id: 7, token: 'token' })
    await root.getHallPlatform()
    // With nothing stored under `languageCode`, the saved language counts. That is enough for the
    // first row; the others need the shown language to be stored, because it differs from the
    // saved one.
    expect([locale.language, KxSharedPrefsUtil.getString('languageCode') ?? saved]).toEqual([shown, shown])
  },
)

test('once the site answers, a start without a connection is made up for', async () => {
  vi.useFakeTimers()
  const renew = vi.fn()
  const end = EventBusUtils.listen({ network: renew })
  // Works although `root` exists already: the callback given to `SiteConfiguration` looks up
  // `onReady()` when it is called.
  const ready = vi.spyOn(root, 'onReady').mockReturnValue()
  vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
  vi.spyOn(root, 'getAreaBean').mockResolvedValue()
  session.user = new UserModel({ id: 7, token: 'token' })
  const site = new HallPlatformBean({ languageCode: 'en' })
  const fetch = vi.spyOn(root.repository, 'getHallPlatform').mockRejectedValue(new Error('No line'))

  await root.getHallPlatform()
  await vi.advanceTimersByTimeAsync(5000)
  // As long as the site hasn't answered, pages have nothing to gain from a reload.
  expect(renew).not.toHaveBeenCalled()
  fetch.mockResolvedValue(site)
  await vi.advanceTimersByTimeAsync(1000)
  await root.getHallPlatform()
  // Exactly one each: a second `network` event would make the pages reload again.
  expect([renew.mock.calls.length, ready.mock.calls.length]).toEqual([1, 1])
  end()
})

// From the last row to the first: a currency that is already selected stays, then the last one
// used counts, then the currency of the player's area, if there is a wallet for it. "EUR" has
// none, so the site's "USDT" is shown. "php" finds the "PHP" wallet of type 2 despite its case,
// and keeps its own spelling.
test.each([
  { area: 'php', shown: 'php', type: 2, stored: 'php' },
  { area: 'EUR', shown: 'USDT', type: 1, stored: 'USDT' },
  { area: 'PHP', last: 'USDT', shown: 'USDT', type: 1, stored: 'USDT' },
  { area: 'PHP', last: 'USDT', selected: 'BTC', shown: 'BTC', type: 1, stored: 'USDT' },
])(
  'the wallet opens in the right currency: %o',
  async ({ area, last = '', selected = '', shown, type, stored }) => {
    const { state } = locator.put('WalletController', () => new Wallet() as never)
    state.selectedCurrency = selected
    session.user = new UserModel({ id: 7, token: 'token' })
    session.site = new HallPlatformBean({ currency: 'USDT' })
    vi.spyOn(VipRepository, 'fetchUserInfo').mockResolvedValue(new VipUserInfoBean({ areaCurrency: area }))
    await KxSharedPrefsUtil.setString('Currency', last)
    // No row expects 0, so a type taken from the preferences would be noticed.
    await KxSharedPrefsUtil.setInt('CurrencyType', 0)
    await root.getAreaBean()
    expect(state).toMatchObject({ selectedCurrency: shown, selectedCurrencyType: type })
    expect(KxSharedPrefsUtil.getString('Currency')).toBe(stored)
  },
)

// Without any time the status is `none`. This needs a check of its own, since an `endTime` that
// counts as 0 would otherwise give `ended`.
test.each([
  [{}, 'none'],
  [{ noticeTime: 200, beginTime: 300, endTime: 400 }, 'none'],
  [{ beginTime: 300, endTime: 400 }, 'noticed'],
  [{ noticeTime: 50, beginTime: 100, endTime: 400 }, 'noticed'],
  [{ endTime: 400 }, 'started'],
  [{ beginTime: 50, endTime: 100 }, 'started'],
  [{ beginTime: 50, endTime: 99 }, 'ended'],
] as const)('at 100, a maintenance with %o is: %s', (times, status) => {
  expect(announcementStatusAt(100, new AnnouncementBean(times))).toBe(AnnouncementStatus[status])
})

test('a maintenance is told of once a minute, takes the screen when it begins, and gives it back', async () => {
  vi.useFakeTimers({ now: 1_000_000_400 })
  const say = vi.spyOn(KxShowSnackbar, 'showSnackbarMoreText').mockReturnValue()
  const clear = vi.spyOn(navigator, 'backUntil').mockReturnValue()
  const fetch = vi
    .spyOn(AnnouncementRepository, 'announcementGetInfo')
    .mockResolvedValue(new AnnouncementBean({ beginTime: 1_000_091, endTime: 1_003_693 }))
  session.site = new HallPlatformBean({ platformName: 'Kelvo' })

  await root.announcementGetInfo()
  // Stops at 1_000_090.4, just before the maintenance begins at 1_000_091.
  await vi.advanceTimersByTimeAsync(90_000)
  expect(say.mock.calls.map(([, text]) => /in (\d) minutes/.exec(text)?.[1])).toEqual(['2', '1'])
  expect(clear).not.toHaveBeenCalled()

  await vi.advanceTimersByTimeAsync(3000)
  // The status stays `started` on later ticks, which mustn't close the pages again.
  expect(clear).toHaveBeenCalledExactlyOnceWith('/root')
  expect(root.announcementStatus).toBe(AnnouncementStatus.started)
  // 1_003_693 - 1_000_093 = 3600 seconds.
  expect(root.announcementCountdown).toBe('01:00:00')

  fetch.mockResolvedValue(null)
  await vi.advanceTimersByTimeAsync(61_000)
  expect(root.announcementStatus).toBe(AnnouncementStatus.none)
  // A timer that is still running would go on counting for a maintenance that was called off.
  expect(vi.getTimerCount()).toBe(0)
})
