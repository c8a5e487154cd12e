/*
 * Checks which transfers `OpenTransfers` keeps, shows and drops, with the navigator, the server's
 * records and the secrets store mocked. A test begins a transfer, sets the records with `booked`,
 * and then calls `startAnew` or `dropEnded` to have the transfer judged against them. `startAnew`
 * replaces the shared `transfers`, so its state has to be read after that call. `pages` collects
 * the fake pages in the order they were opened, the latest one last.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { BankAccountList, ChannelListBean, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { DepositRecords, WalletDepositsEntity } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { recordTime } from '@/common/dates/date_texts'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { startController } from '@/kernel/controller'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { secretsStore } from '@/platform/secrets'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { OpenTransfers } from './open_transfers'

const MINUTE = 60_000
const IN_PROGRESS = 2
const opened = vi.spyOn(navigator, 'to')
const deposits = vi.spyOn(WalletRepository, 'deposits')
const kept = vi.spyOn(secretsStore, 'set').mockResolvedValue()
vi.spyOn(secretsStore, 'remove').mockResolvedValue()
// `resume` shows pages on '/root'; elsewhere it would mark the transfers as closed.
vi.spyOn(navigator, 'page', 'get').mockReturnValue({ name: '/root' } as never)

const order = { payConfigId: 7, currency: 'PHP', amount: 2000 }
/**
 * The time is also the source of the order number, so calling this twice with one time gives two
 * states of the same record.
 */
const deposit = (paymentStatus: number, time = Date.now()) =>
  new DepositRecords({
    currency: 'PHP',
    rechargeAmount: '2000',
    paymentStatus,
    createTime: recordTime(time),
    orderNumber: `D${Math.round(time / 1000)}`,
  })
const booked = (...records: DepositRecords[]) =>
  deposits.mockResolvedValue(new WalletDepositsEntity({ records }))

let transfers: OpenTransfers
/**
 * Acts out a restart. The reset empties the old instance's list without saving, so the stored list
 * survives for `resume`. Returns the props of the pages that `resume` has opened.
 */
async function startAnew() {
  resetPlayer()
  transfers = new OpenTransfers()
  startController(transfers)
  opened.mockClear()
  await transfers.resume()
  return opened.mock.calls.map(([, props]) => props)
}
const pages: { close: () => void }[] = []

beforeEach(async () => {
  pages.length = 0
  // Like the real navigator, gives a promise with a `layer`; closing the layer resolves it, which
  // runs the handler in `show`.
  opened.mockImplementation(() => {
    let close = () => {}
    const page = new Promise<void>((done) => (close = done))
    const layer = { close }
    pages.push(layer)
    return Object.assign(page, { layer }) as never
  })
  // The storage key contains the player's id, so a new id keeps the transfers of the previous test
  // out.
  session.user = new UserModel({ id: (session.user.id ?? 0) + 1, token: `of ${session.user.id}` })
  booked()
  await startAnew()
})

test('what he has to report comes back with all that was typed, until it is reported', async () => {
  const at = (bankCard: string) =>
    new ChannelListBean({ id: 7, bankAccountList: [new BankAccountList({ bankCard })] })
  const close = async () => {
    pages.at(-1)!.close()
    // `show` handles the closing in a `then`, so the promise callbacks have to run before the list
    // is checked.
    await new Promise((done) => setTimeout(done))
  }
  transfers.beginReport(order, at('0027'))
  // He has only looked at it.
  await close()
  expect(transfers.list).toEqual([])

  transfers.beginReport(order, at('0027'))
  // Marks that he may have paid. Without it, closing the page would drop the transfer, as it did
  // above.
  transfers.begun(transfers.list[0]!.began)
  await close()
  // The natural way back begins no second one, and is no reason to forget the first.
  transfers.beginReport(order, at('0027'))
  await close()
  expect(transfers.closed).toHaveLength(1)
  const { began } = transfers.closed[0]!
  // `isClosed: false` makes the next start show the page again instead of leaving it in the
  // wallet.
  transfers.change(began, { order: { ...order, utr: 'UTR1' }, isClosed: false })
  expect(kept.mock.lastCall![0]).toBe(`orders_transfers_${session.user.id}`)
  const transfer = { began, channel: { id: 7 }, order: { ...order, utr: 'UTR1' } }
  expect(await startAnew()).toMatchObject([{ transfer }])
  await close()
  // The elements are evaluated in order, so `closed` is read from the new instance.
  expect([await startAnew(), transfers.closed.length]).toEqual([[], 1])
  transfers.reported({ utr: 'UTR1' })
  await vi.waitFor(() => expect(KxSharedPrefsUtil.containsKey(kept.mock.lastCall![0])).toBe(false))
  expect([await startAnew(), transfers.list]).toEqual([[], []])
})

// The channel and the amount are equal here, so the payee alone keeps the two apart.
test('what he may have paid to an account is not replaced by the next account', () => {
  for (const bankCard of ['0027', '0028']) {
    const account = new BankAccountList({ bankCard })
    transfers.beginReport(order, new ChannelListBean({ id: 7, bankAccountList: [account] }))
  }
  expect(transfers.list.map(({ channel }) => channel!.bankAccountList![0]!.bankCard)).toEqual([
    '0027',
    '0028',
  ])
})

test('an account that takes one transfer comes back until it has been paid, or its time is over', async () => {
  const account = new WalletRechargeBean({ iban: 'LT48', noCashier: true })
  const told = vi.spyOn(KxToastWidget, 'showSuccess').mockReturnValue()
  const now = Date.now()
  // An equal deposit of before is not it.
  const earlier = deposit(1, now - MINUTE)
  booked(earlier)
  transfers.beginPayment(order, account, now)
  // Ordered once more at once, it is still the same.
  transfers.beginPayment(order, account, now + 10_000)
  expect(await startAnew()).toMatchObject([{ transfer: { account: { iban: 'LT48' }, began: now } }])
  booked(deposit(IN_PROGRESS), earlier)
  expect(await startAnew()).toHaveLength(1)
  deposits.mockRejectedValueOnce(new Error('no answer'))
  expect(await startAnew()).toHaveLength(1)

  // Whoever still looks at it might pay once more, or too late.
  const close = vi.spyOn(pages.at(-1)!, 'close')
  booked(deposit(3), earlier)
  await transfers.dropEnded()
  expect([close.mock.calls.length, transfers.list[0]!.until <= Date.now()]).toEqual([0, true])
  // The time is already over, but a paid record is looked at first, so the player still hears of
  // the money.
  booked(deposit(1), earlier)
  await transfers.dropEnded()
  expect([transfers.list, close.mock.calls.length, told.mock.calls.length]).toEqual([[], 1, 1])

  booked(deposit(IN_PROGRESS))
  // Payment time is 10 minutes, so this one ended a minute ago, although its record is still in
  // progress.
  transfers.beginPayment(order, account, now - 11 * MINUTE)
  expect(await startAnew()).toEqual([])
})

test('an order that was placed again after its answer got lost is known by its first record', async () => {
  const now = Date.now()
  const other = deposit(1, now - 8000)
  // 12 seconds is too early for an own record (5 seconds), but within the 20 allowed for a
  // repeated order. The one of 8 seconds ago is already paid, so it isn't taken.
  booked(deposit(IN_PROGRESS, now - 12_000), other)
  transfers.beginPayment(order, new WalletRechargeBean({ iban: 'LT48', noCashier: true }), now)
  // This first round stores the record's key. The second finds the record by that key, although
  // its time alone wouldn't match.
  await transfers.dropEnded()
  expect(transfers.list).toHaveLength(1)
  booked(deposit(1, now - 12_000), other)
  await transfers.dropEnded()
  expect(transfers.list).toEqual([])
})

test("a cashier's page that came too late waits, is opened once, and gives way to an equal order", async () => {
  const cashier = (payUrl: string) => new WalletRechargeBean({ payUrl })
  const now = Date.now()
  transfers.beginPayment(order, cashier('/1'), now, { isClosed: true })
  // Same currency and amount, and the first was never begun, so '/2' replaces '/1'.
  transfers.beginPayment(order, cashier('/2'), now + MINUTE, { isClosed: true })
  expect([transfers.closed.length, opened.mock.calls.length]).toEqual([1, 0])
  transfers.show(transfers.closed[0]!.began)
  // The transfer leaves the list as the cashier's page opens, so it can't be opened twice.
  expect([opened.mock.lastCall![1], transfers.list]).toMatchObject([{ url: '/2' }, []])
  expect(transfers.isAtCashier).toBe(true)
  pages.at(-1)!.close()
  await vi.waitFor(() => expect(transfers.isAtCashier).toBe(false))
})
