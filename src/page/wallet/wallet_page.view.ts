/*
 * Runs the wallet's pages in a browser and checks what a player sees while requests are pending,
 * answered late or refused. The repositories are spied on, and several tests hold a promise open
 * to decide when an answer comes. The tests share the locator, the session and the stored
 * preferences, so some reset the player first, and those that open the wallet close its layer
 * again.
 */
import { h, nextTick, ref } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { ReportEvent } from '@/api/report/report_event'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import { ChannelListBean, WalletDynamicStateBean, WalletFaitSelBean } from '@/api/wallet/deposit_bean'
import { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { DepositRecords, TipConfigEntity, WalletDepositsEntity } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { FormField } from '@/common/inputs/form_field'
import { Controller } from '@/kernel/controller'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { ScrollPosition } from '@/kernel/scroll'
import { NotSuccessException } from '@/network/response'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { ButtonType } from './current_page'
import './feature'
import CustomBottomNavigationBar from './frame/custom_bottom_navigation_bar.vue'
import WalletTab from './frame/wallet_tab.vue'
import TextInputWidget from '@/common/form/text_input_widget.vue'

const wallet = (currency: string, type: number, amount: string) =>
  new WalletInfoBean({ currency, type, wallet: amount })
/**
 * These promises never settle, so a request that no test has mocked stays pending instead of
 * failing or reaching a server.
 */
const silence = () => new Promise(() => {})
class Silent extends Controller {
  httpClient = { get: silence, post: silence, request: silence }
}
const counted = vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
/**
 * The empty array makes `flatMap` drop the reports of other events, so only the pages of tab
 * clicks remain, in the order of the calls.
 */
const tabClicks = () =>
  counted.mock.calls.flatMap(([event, { arg } = {}]) => (event === 'wallet_tab_click' ? [arg!.page] : []))

beforeEach(() => {
  vi.spyOn(console, 'debug').mockReturnValue()
  locator.put('HttpService', () => new Silent() as never)
  session.user = new UserModel({ id: 7, token: 'token' })
  // The first amount has more digits than a JavaScript number can hold exactly, so the screen only
  // shows it right if it isn't converted to a number on the way.
  vi.spyOn(WalletRepository, 'getWalletInfo').mockResolvedValue([
    wallet('PHP', 2, '123456789012345678.5'),
    wallet('BTC', 1, '0.00421873'),
  ])
  vi.spyOn(WalletRepository, 'deposits').mockResolvedValue(new WalletDepositsEntity())
})

test('the first time, the tab for tips shows while loading; its removal keeps the chosen tab, and each tap is reported twice', async () => {
  let answer = (_config: TipConfigEntity) => {}
  vi.spyOn(WalletRepository, 'tipMaxMin').mockReturnValue(new Promise((done) => (answer = done)))
  await render(Layers)
  const { layer } = navigator.toNamed('/wallet', { index: '1' })
  const tabs = page.getByRole('tablist').first()
  const chosen = () => tabs.getByRole('tab', { selected: true })
  await expect.element(chosen()).toHaveTextContent('Withdrawal')
  await expect.element(page.getByText('₱123,456,789,012,345,678.50')).toBeVisible()

  // Without a stored `has_tips`, `WalletPagesState` assumes that tips are allowed, so the tab is
  // there before any answer.
  await expect.element(tabs.getByText('Tips')).toBeVisible()
  await tabs.getByText('Record').click()
  answer(new TipConfigEntity({ status: false }))
  await expect.element(tabs.getByText('Tips')).not.toBeInTheDocument()
  await expect.element(chosen()).toHaveTextContent('Record')
  // Opening on the withdrawal tab reports once, and the single tap on the record tab reports
  // twice. Removing the tab for tips adds no report.
  await vi.waitFor(() => expect(tabClicks()).toEqual(['withdrawal', 'record', 'record']))

  // The controller outlives its layer, so its state can still be read after closing, when `close`
  // has put the page back to the fiat deposit.
  const { state } = locator.find('WalletPages')
  layer.close()
  await vi.waitFor(() => expect(state).toMatchObject({ isOpen: false, currentPage: 'deposit_fiat' }))
})

test('without balances nothing can be sent, and the player can reload the balances', async () => {
  const { getWalletInfo } = WalletRepository
  // Keeps the answer set up in `beforeEach`, because `mockReturnValue` below replaces it and the
  // retry needs it back.
  const told = vi.mocked(getWalletInfo).getMockImplementation()!
  let refuse = (_error: Error) => {}
  vi.mocked(getWalletInfo).mockReturnValue(new Promise((_, fail) => (refuse = fail)))
  vi.spyOn(WalletRepository, 'tipMaxMin').mockResolvedValue(new TipConfigEntity({ status: true }))
  // The flag has to be stored before the reset, because a new `WalletPagesState` reads it when it
  // is created. A stored `false` would hide the tab at first.
  void KxSharedPrefsUtil.setBool('has_tips', true)
  resetPlayer()
  await render(Layers)
  const { layer } = navigator.toNamed('/wallet')
  await page.getByRole('tab', { name: 'Tips' }).click()
  await expect.element(page.getByRole('button', { name: 'Give' })).toBeDisabled()

  refuse(new NotSuccessException(500, 'Not now'))
  const again = page.getByRole('button', { name: 'Reconnect' })
  await expect.element(again).toBeVisible()
  // Has to happen before the tap. Otherwise, the reload would get the same rejected promise again.
  vi.mocked(getWalletInfo).mockImplementation(told)
  await again.click()
  await expect.element(page.getByText('₱123,456,789,012,345,678.50')).toBeVisible()
  layer.close()
})

test('an open list of wallets shows new balances', async () => {
  await render(Layers)
  const { layer } = navigator.toNamed('/wallet')
  const choice = page.getByRole('button', { name: 'PHP' }).first()
  await choice.click()
  const list = page.getByRole('dialog')
  await expect.element(list.getByText('123,456,789,012,345,678.50')).toBeVisible()
  vi.mocked(WalletRepository.getWalletInfo).mockResolvedValue([wallet('PHP', 2, '3060')])
  // Reloads through the shared controller while the dialog stays open, so the list must follow the
  // state, not the balances it was opened with.
  await locator.find('WalletController').getWalletInfo()
  await expect.element(list.getByText('3,060.00')).toBeVisible()
  navigator.top!.close()
  layer.close()
})

test('answers that come late don’t move the deposit form', async () => {
  resetPlayer()
  // Makes a mocked request wait and returns the function that answers it. Until the mock is
  // changed, its calls share one promise, so one answer serves them all.
  const late = <T>(asked: { mockReturnValue: (answer: Promise<T>) => unknown }) => {
    let answer!: (value: T) => void
    asked.mockReturnValue(new Promise((done) => (answer = done)))
    return answer
  }
  const tellOrders = late(vi.mocked(WalletRepository.deposits))
  const tellFields = late(vi.spyOn(WalletRepository, 'getListRechargeBank'))
  const tellBonuses = late(vi.spyOn(BonusRepository, 'listRechargeTasks'))
  vi.spyOn(WalletRepository, 'getListPlayerDeposit').mockRejectedValue(new Error('none'))
  const list = [new ChannelListBean({ id: 7, isOnline: true, rechargeList: '300,5000' })]
  const methods = [new WalletFaitSelBean({ name: 'Bank', type: '1', list })]
  vi.spyOn(WalletRepository, 'getRechargeConfig').mockResolvedValue(methods)
  await render(Layers)
  const { layer } = navigator.toNamed('/wallet')
  await expect.element(page.getByText('₱123,456,789,012,345,678.50')).toBeVisible()
  const amount = page.getByRole('button', { name: '5000' })
  const notice = page.getByText('Go to the record tab')
  const { deposit } = locator.find('WalletPages')
  // Once the form is known, the amounts are only held back by the request for orders, so their
  // absence below isn't just slow loading.
  await vi.waitFor(() => expect(deposit.state.fiat.hasForm).toBe(true))
  await nextTick()
  expect(amount.query()).toBeNull()
  // A record in the answer brings the notice. The amounts wait for this answer too, but not for
  // the fields and bonuses, which are still pending.
  tellOrders(new WalletDepositsEntity({ records: [new DepositRecords()] }))
  await expect.element(amount).toBeVisible()
  await expect.element(notice).toBeVisible()

  // The bonuses are known after this, but the choice stays hidden until the fields have loaded
  // too.
  tellBonuses(BonusDepositDataBean.fromJson({ detailList: [{ taskPushId: 1, currency: 'PHP' }] }))
  await vi.waitFor(() => expect(deposit.bonus.isKnown).toBe(true))
  await nextTick()
  const bonus = page.getByText('Without Bonus')
  expect(bonus.query()).toBeNull()
  tellFields(new WalletDynamicStateBean({ type: 'phone' }))
  await expect.element(bonus).toBeVisible()
  const phone = page.getByLabelText('Phone Number')
  await expect.element(phone).toBeVisible()

  // While the fields of another provider load, the old ones keep their room. Otherwise, the page would scroll.
  const form = phone.element().closest('.deposit-sub-fiat-page')!
  const { height } = form.getBoundingClientRect()
  // The earlier promise is already settled, so a new one is needed to keep the fields loading.
  const tellOthers = late(vi.mocked(WalletRepository.getListRechargeBank))
  void deposit.methods.initDynamicState()
  await expect.element(phone).not.toBeInTheDocument()
  expect(form.getBoundingClientRect().height).toBe(height)
  tellOthers(new WalletDynamicStateBean({ type: 'phone' }))
  await expect.element(phone).toBeVisible()

  // The deposit has arrived. The notice goes when the player comes back from another page or dialog.
  vi.mocked(WalletRepository.deposits).mockResolvedValue(new WalletDepositsEntity())
  await deposit.checkInProgress()
  await nextTick()
  await expect.element(notice).toBeVisible()
  navigator.dialog({ render: () => null })
  await expect.element(notice).not.toBeInTheDocument()
  navigator.top!.close()
  layer.close()
})

// The sequence is: tap, loading, 150 ms, default state, a tap that is ignored, and a later tap
// that counts. The button thus blocks taps for a while even after loading has ended.
test('after an order, the button ignores a player who is still tapping it', async () => {
  const type = ref(ButtonType.defaultType)
  const order = vi.fn(() => (type.value = ButtonType.loadingType))
  const Bar = () =>
    h(CustomBottomNavigationBar, { buttonType: type.value, buttonText: 'common_give', onTap: order })
  await render(Bar)
  const button = page.getByRole('button', { name: 'Give' })
  await button.click()
  await new Promise((done) => setTimeout(done, 150))
  type.value = ButtonType.defaultType
  // The default state must be on the page before the next tap, or the loading state could be what
  // stops it. That tap goes straight to the element, because a click through the locator could
  // wait until the button accepts it.
  await nextTick()
  ;(button.element() as HTMLElement).click()
  expect(order).toHaveBeenCalledOnce()
  await button.click()
  expect(order).toHaveBeenCalledTimes(2)
})

test('the tutorial of the VIP deposit is shown below its description', async () => {
  const list = [new ChannelListBean({ id: 7, courseType: 2 })]
  const method = new WalletFaitSelBean({ type: '2', rechargeParentHide: 1, list })
  vi.spyOn(WalletRepository, 'getRechargeConfig').mockResolvedValue([method])
  await render(Layers)
  const { layer } = navigator.toNamed('/wallet')
  const text = page.getByText('VIP deposit is an exclusive')
  await expect.element(text).toBeVisible()
  const tutorial = page.getByRole('button', { name: 'Tutorial' })
  const { top } = tutorial.element().getBoundingClientRect()
  // Positions grow downwards: if the text ends at 200, a button whose top is at 200 or less fails.
  expect(top).toBeGreaterThan(text.element().getBoundingClientRect().bottom)
  layer.close()
})

test('while the player types, the field is above the keyboard, and nothing else moves', async () => {
  await page.viewport(360, 640)
  const fields = Array.from({ length: 9 }, () => new FormField())
  const Form = {
    components: { CustomBottomNavigationBar, TextInputWidget, WalletTab },
    setup: () => ({ fields, ButtonType, position: new ScrollPosition() }),
    template: `<div style="height: var(--screen-height)">
      <WalletTab :position>
        <TextInputWidget v-for="(field, i) in fields" :field :title="'Row ' + i" />
        <template #bottom>
          <CustomBottomNavigationBar :button-type="ButtonType.defaultType" button-text="Send" />
        </template>
      </WalletTab>
    </div>`,
  }
  await render(Form)
  const topOf = (name: string) => page.getByLabelText(name).element().getBoundingClientRect().top
  // Measured before the keyboard opens. The bar must stay there instead of rising above the
  // keyboard with the field.
  const bar = topOf('Send')
  await page.getByLabelText('Row 8').click()
  // The keyboard is imitated by making the viewport 270 pixels lower, from 640 to 370.
  await page.viewport(360, 370)
  // The scrolling may follow the resize with a delay, so the position is polled. A top below 330
  // leaves more than 40 of the 370 visible pixels for the field.
  await vi.waitFor(() => expect(topOf('Row 8')).toBeLessThan(330))
  expect(topOf('Send')).toBe(bar)
  await page.viewport(360, 640)
})
