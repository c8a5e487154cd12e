/*
 * Plays the pop-ups in a rendered page, with small root and wallet controllers in the locator and
 * the loaded list supplied by `answerWith()`. Tests call `getHomePopupList()` directly to skip the
 * two-second wait, except after a login, where the event starts the load. What opens then depends
 * on which page is on top, on the session and on the stored day marks, so each test starts with an
 * empty storage and a root page and ends as a guest.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { HomePopupBean } from '@/api/home/home_popup_bean'
import { HomeRepository } from '@/api/home/home_repository'
import { AnnouncementStatus } from '@/api/root/announcement_repository'
import { closeController, Controller, startController } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { wantLess } from '../../../../tests/movement'
import { HomePopups } from './home_popups'

class Root extends Controller {
  maintenance = { announcementStatus: AnnouncementStatus.none }
}
/**
 * The highest of the three ratios, 100, becomes the offer's `bonusRatio`, because `offer` comes
 * without one. The first test finds it as "+100.0%".
 */
class Wallet extends Controller {
  firstDeposit = { state: { firstDepositTask: {} } }
  getPlayerFirstChargeTask = async () => {}
  checkFirstDeposit = async () => ({
    detailList: [
      {
        rewardConfig:
          '{"firstChargeRebateConfigList":[{"bonusRatio":50},{"bonusRatio":100},{"bonusRatio":80}]}',
      },
    ],
  })
}

/**
 * Login type "1" admits players who are logged in, "2" admits guests. Ads have no `sort` here,
 * which counts as 0, so they precede `offer` (-1) and `site` (-2) in whatever order they are
 * answered.
 */
const ad = (id: number, loginTypes: string) => ({ id, type: 5, loginTypes, content: [{ name: `Ad ${id}` }] })
const offer = { id: 9, type: 6, activityType: 9, sort: -1, specificInfo: {} }
const site = { id: 3, type: 3, loginTypes: '1,2', sort: -2 }
const answer = vi.spyOn(HomeRepository.prototype, 'getHomePopupList')
/**
 * Builds new beans for each load, since preparing a pop-up writes into its `specificInfo`.
 */
const answerWith = (...popups: object[]) =>
  answer.mockImplementation(async () => popups.map((popup) => HomePopupBean.fromJson(popup)))

const close = () => page.getByRole('button', { name: 'Close' })
const leave = async () => {
  await expect.element(close()).toBeVisible()
  const button = close().element()
  await close().click()
  // Waits until this very button is gone: the next pop-up may be open already, and has the same button.
  await expect.poll(() => button.isConnected).toBe(false)
}
const adTitles = () =>
  page
    .getByRole('tab')
    .elements()
    .map((tab) => tab.textContent)

let popups: HomePopups
beforeEach(() => {
  localStorage.clear()
  locator.put('RootController', () => new Root() as never)
  locator.put('WalletController', () => new Wallet() as never)
  render(Layers)
  navigator.to({ template: '<p>root</p>' }, {}, { name: '/root' })
  popups = new HomePopups(() => true)
  startController(popups)
})
afterEach(() => {
  closeController(popups)
  for (const layer of [...navigator.layers]) navigator.remove(layer)
  locator.clear()
  session.user = new UserModel()
})

test('pop-ups open one after another, for the right players, and only on the root page', async () => {
  answerWith(site, { type: 8 }, offer, ad(1, '2'), ad(2, '1'), ad(4, '1,2'))
  const game = navigator.to({ template: '<p>game</p>' }, {}, { name: '/game' })
  await popups.getHomePopupList()
  // Outlasts the 500 ms that the controller waits once the root page is free, so a pop-up opened
  // by mistake would be visible by now.
  await new Promise((done) => setTimeout(done, 700))
  expect(close().elements()).toEqual([])

  game.layer.close()
  await expect.element(close()).toBeVisible()
  expect(adTitles()).toEqual(['Ad 1', 'Ad 4'])
  // The dialog must survive the back button: the next line still needs its "Don't Show Today".
  navigator.systemBack()
  await page.getByText("Don't Show Today").click()
  await leave()
  await expect.element(page.getByText('+100.0%').first()).toBeVisible()
  await leave()
  await expect.element(page.getByText('Click To Save')).toBeVisible()
  await leave()

  // The player has chosen to see no more ads today.
  resetPlayer()
  // The reset forgets the shown ids, so the site pop-up may open again. Ad 5 is new, but today's
  // mark makes the controller skip it and go straight on to the next pop-up.
  answerWith(ad(5, '2'), site)
  await popups.getHomePopupList()
  await expect.element(page.getByText('Click To Save')).toBeVisible()
})

test('a guest who logs in sees what is new, and nothing that was meant for a guest', async () => {
  // With today's date under this key, the ad would be skipped and the site pop-up would open
  // first.
  void KxSharedPrefsUtil.remove('HomePopupFaceClosDate')
  answerWith(ad(1, '1,2'), site)
  await popups.getHomePopupList()
  await expect.element(close()).toBeVisible()

  session.user = new UserModel({ id: 7, token: 'token' })
  answerWith(ad(1, '1,2'), ad(2, '1'), ad(4, '2'), ad(6, '1'))
  // The login empties the list, so the waiting site pop-up never opens. After the reload, ad 1 is
  // left out as already shown and ad 4 as meant for guests.
  EventBusUtils.fire('login')
  await leave()
  await expect.element(close()).toBeVisible()
  expect(adTitles()).toEqual(['Ad 2', 'Ad 6'])
})

test("the first-deposit bonus isn't offered after the first deposit", async () => {
  session.user = new UserModel({ id: 7, token: 'token' })
  const wallet = navigator.to({ template: '<p>wallet</p>' }, {}, { name: '/wallet' })
  answerWith({ ...offer, sort: 1 }, site)
  await popups.getHomePopupList()
  // The task changes after the pop-ups were loaded but before the offer's turn. Only a logged-in
  // player's offer is checked again, and a status other than 1 passes the turn to the site pop-up.
  locator.find('WalletController').firstDeposit.state.firstDepositTask = {
    detailList: [{ rewardConfig: '{"status":2}' }],
  }
  wallet.layer.close()
  await expect.element(page.getByText('Click To Save')).toBeVisible()
})

test("a prize wheel without a prize is skipped, and a guest's wheel shows what he has won", async () => {
  void KxSharedPrefsUtil.setString('firstRandomAmount', '82.40')
  const wheel = (id: number, freeRewardAmount: string) => ({
    id,
    type: 6,
    activityType: 12,
    specificInfo: {
      rewardCurrency: 'USD',
      taskPushId: 5,
      freeSpinRewardConfigVO: { freeRewardAmount, rewardConfigList: [{ level: 1, type: 3 }] },
    },
  })
  // The first wheel is dropped because its reward isn't above 0. The second takes over the stored
  // 82.40, which leaves 100.00 - 82.40 = 17.60 to win.
  answerWith(wheel(1, '0.00'), wheel(2, '100.00'))
  await popups.getHomePopupList()
  await expect.element(page.getByText('$17.60')).toBeVisible()
  await leave()
  expect(popups.popupList).toEqual([])
})

test('an ad whose tab is tapped stays for a whole interval, even if it was already shown', async () => {
  await wantLess(false)
  // Only intervals are faked: the controller's delays and the 700 ms pause below need real
  // timeouts.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  answerWith(ad(1, '2'), ad(2, '2'))
  await popups.getHomePopupList()
  const first = page.getByRole('tab', { name: 'Ad 1' })
  await expect.element(first).toBeVisible()
  vi.advanceTimersByTime(3000)
  await first.click()
  // This makes 6000 ms since the start but only 3000 since the tap. Ad 1 must still be selected
  // now, and give way at 4000 after the tap.
  vi.advanceTimersByTime(3000)
  await new Promise((done) => setTimeout(done, 700))
  expect(first.element().ariaSelected).toBe('true')
  vi.advanceTimersByTime(1000)
  await expect.poll(() => first.element().ariaSelected).toBe('false')
  vi.useRealTimers()
  await wantLess(true)
})
