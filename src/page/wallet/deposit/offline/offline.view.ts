/*
 * Runs the page for offline transfers in a browser with the real wallet controllers, while the
 * calls to the server are mocked. The first test fills in the form and holds back the server's
 * answer, to see that a double click sends one report. The second changes the offered account
 * while a payment is waiting, and checks what the reopened page copies. The tests share the
 * registered controllers, so their order matters.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { ReportEvent } from '@/api/report/report_event'
import { BankAccountList, ChannelListBean, WalletFaitSelBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { RecordUtil } from '@/common/dates/record_util'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { WalletController } from '../../wallet_controller'
import { WalletPages } from '../../wallet_pages'

const account = new BankAccountList({ bankName: 'BDO', bankCard: '0027 4183', username: 'Kelvo' })
const channelOf = (...bankAccountList: BankAccountList[]) =>
  new ChannelListBean({ id: 7, isOnline: false, bankAccountList })
const methods = vi.spyOn(WalletRepository, 'getRechargeConfig')
/**
 * Offers one method with one channel. Calling it again replaces the answer for later requests.
 */
const offer = (...accounts: BankAccountList[]) =>
  methods.mockResolvedValue([new WalletFaitSelBean({ list: [channelOf(...accounts)] })])

test('a transfer is reported once, with the order that the page was opened with', async () => {
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  vi.spyOn(WalletRepository, 'deposits').mockResolvedValue({ records: [] } as never)
  // The report stays pending until `answer()` is called, so the busy state lasts long enough to be
  // checked.
  let answer = () => {}
  const recharge = vi
    .spyOn(WalletRepository, 'recharge')
    .mockReturnValue(new Promise((done) => (answer = () => done(null))))
  locator.put('WalletController', () => new WalletController())
  locator.put('WalletPages', () => new WalletPages())
  const order = { payConfigId: 7, currency: 'PHP', amount: 2000, taskPushId: '30', network: 'BANK' }

  offer(account)
  await render(Layers)
  locator.find('WalletPages').deposit.payments.start({ channel: channelOf(account) }, order)
  // Kept, so that the end of the test can tell whether this very page has closed.
  const layer = navigator.top
  await expect.element(page.getByText('2000')).toBeVisible()
  const submit = page.getByRole('button', { name: 'Submit Order' })
  await submit.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('This field cannot be empty')
  await page.getByLabelText('BDO Tracking No').fill('UTR 123')
  await page.getByLabelText('Real Name').fill('Mara Santos')
  // Two native clicks with no `await` between them both arrive before Vue can redraw the button as
  // busy.
  const element = submit.element() as HTMLElement
  element.click()
  element.click()
  await expect.element(submit).toHaveAttribute('aria-busy', 'true')
  // The space typed in "UTR 123" is gone from what is sent, but the one in the bank account stays.
  const form = { utr: 'UTR123', realityName: 'Mara Santos', bankAccount: '0027 4183' }
  // The match also fails on a second call, or on one made by the earlier attempt with empty
  // fields.
  await vi.waitFor(() =>
    expect(recharge.mock.calls).toMatchObject([[{ ...order, ...form, rechargeType: 2 }]]),
  )

  answer()
  await vi.waitFor(() => expect(navigator.layers).not.toContain(layer))
})

test('a transfer keeps its bank account when the operator switches to another one', async () => {
  const copied = vi.spyOn(RecordUtil, 'copyTap').mockResolvedValue()
  // Finds the `WalletPages` that the test above has registered, so that one has to run first.
  const { payments } = locator.find('WalletPages').deposit
  // The server now offers 9999, while the payment below starts with 0027 4183 and has to keep it.
  offer(new BankAccountList({ bankCard: '9999' }))
  await render(Layers)
  payments.start({ channel: channelOf(account) }, { payConfigId: 7, currency: 'PHP', amount: 300 })
  const copy = page.getByRole('button', { name: 'Bank Account', exact: true }).last()
  await copy.click()
  navigator.top!.close()
  await vi.waitFor(() => expect(payments.waiting).toHaveLength(1))
  payments.open(payments.waiting[0]!)
  await copy.click()
  await vi.waitFor(() => expect(copied.mock.calls).toEqual([['0027 4183'], ['0027 4183']]))
})
