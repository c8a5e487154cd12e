/*
 * Checks how `Payments` carries a payment from its first page to its end, across restarts of the
 * app, with the navigator, the server's records and the secrets store mocked. A test starts a
 * payment, sets the records with `booked`, and calls `restart` or `removeEnded` to compare the
 * two. Since `restart` puts a new instance into the shared `payments`, lists and stages have to be
 * read after it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { BankAccountList, ChannelListBean, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { DepositRecords, WalletDepositsEntity } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { recordTime } from '@/common/dates/date_texts'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { startController } from '@/kernel/controller'
import { navigator } from '@/kernel/navigator'
import { secretsStore } from '@/platform/secrets'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { Payments } from './payments'

const MINUTE = 60_000
const IN_PROGRESS = 2
const opened = vi.spyOn(navigator, 'to')
const deposits = vi.spyOn(WalletRepository, 'deposits')
const kept = vi.spyOn(secretsStore, 'set').mockResolvedValue()
vi.spyOn(secretsStore, 'remove').mockResolvedValue()
vi.spyOn(navigator, 'page', 'get').mockReturnValue({ name: '/root' } as never)

const order = { payConfigId: 7, currency: 'PHP', amount: 2000 }
/**
 * `thirdOrderNumber` is what links a record to the number (`utr`) that the player has reported.
 */
const deposit = (paymentStatus: number, time = Date.now(), thirdOrderNumber = '') =>
  new DepositRecords({
    currency: 'PHP',
    rechargeAmount: '2000',
    paymentStatus,
    thirdOrderNumber,
    createTime: recordTime(time),
    orderNumber: `D${Math.round(time / 1000)}`,
  })
const booked = (...records: DepositRecords[]) =>
  deposits.mockResolvedValue(new WalletDepositsEntity({ records }))

const dropBonus = vi.fn()
let payments: Payments
/**
 * The mock is cleared just before `reopenPages`, so the returned props belong to the pages that
 * the restart itself has opened.
 */
async function restart() {
  resetPlayer()
  payments = new Payments(dropBonus)
  startController(payments)
  opened.mockClear()
  await payments.reopenPages()
  return opened.mock.calls.map(([, props]) => props)
}
const pages: { close: () => void }[] = []

beforeEach(async () => {
  pages.length = 0
  // Returns a promise with a `layer`, as the navigator does. The promise callback runs at once, so
  // `close` is already the resolver when the layer is built.
  opened.mockImplementation(() => {
    let close = () => {}
    const page = new Promise<void>((done) => (close = done))
    const layer = { close }
    pages.push(layer)
    return Object.assign(page, { layer }) as never
  })
  // Each test gets a player of its own, because payments are stored under the player's id.
  session.user = new UserModel({ id: (session.user.id ?? 0) + 1, token: `of ${session.user.id}` })
  booked()
  await restart()
})

const at = (bankCard: string) => ({
  channel: new ChannelListBean({ id: 7, bankAccountList: [new BankAccountList({ bankCard })] }),
})
const close = async () => {
  pages.at(-1)!.close()
  // Lets the promise callbacks that follow the closing run before the caller looks at the list.
  await new Promise((done) => setTimeout(done))
}
const stages = () => payments.list.map(({ stage }) => stage)

test('the page of a transfer reopens with all that was typed, until the transfer is reported', async () => {
  payments.start(at('0027'), order)
  // The player has only looked at the page, so closing it removes the payment.
  await close()
  expect(payments.list).toEqual([])

  payments.start(at('0027'), order)
  const [transfer] = payments.list
  // From 'started' on, closing the page no longer removes the payment: it waits in the wallet.
  payments.change(transfer!, { order: { ...order, utr: 'UTR1' }, stage: 'started' })
  expect(kept.mock.lastCall![0]).toBe(`orders_transfers_${session.user.id}`)
  const payment = { startedAt: transfer!.startedAt, channel: { id: 7 }, order: { ...order, utr: 'UTR1' } }
  expect(await restart()).toMatchObject([{ payment }])
  await close()
  // The restart comes first in the array, so `waiting` already belongs to the new instance. A page
  // that the player has closed doesn't reopen by itself.
  expect([await restart(), payments.waiting.length]).toEqual([[], 1])
  // Starting the same transfer again reopens it. A transfer to another account is a second payment.
  payments.start(at('0027'), order)
  expect(opened.mock.lastCall![1]).toMatchObject({ payment })
  // Only looked at, this second payment goes when its page closes, which leaves one for the steps
  // below.
  payments.start(at('0028'), order)
  expect(payments.list).toHaveLength(2)
  await close()

  // The server has received the report, but its answer was lost.
  payments.noteReport({ ...order, utr: 'UTR1' })
  // The number matches, but the record is a minute older than the report, so it can't confirm it:
  // the stage stays 'started' and the page comes back.
  booked(deposit(IN_PROGRESS, Date.now() - MINUTE, 'UTR1'))
  expect([(await restart()).length, stages()]).toEqual([1, ['started']])
  // Now the record is recent enough. The payment becomes 'reported', no page opens, and the bonus
  // is dropped once.
  booked(deposit(IN_PROGRESS, Date.now(), 'UTR1'))
  expect([await restart(), stages()]).toEqual([[], ['reported']])
  expect(dropBonus).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ utr: 'UTR1' }))
  // By mistake, the player enters the same number for another transfer.
  payments.start(at('0028'), order)
  // The record of UTR1 already belongs to the first transfer, so it must not confirm this one,
  // which stays 'shown'.
  payments.change(payments.list[1]!, { order: { ...order, utr: 'UTR1' } })
  await payments.removeEnded()
  expect(stages()).toEqual(['reported', 'shown'])
  payments.remove(payments.list[1]!)

  // An equal deposit that is paid but lacks the number must not end the reported one, whose own
  // record is still in progress.
  booked(deposit(1), deposit(IN_PROGRESS, Date.now(), 'UTR1'))
  expect([await restart(), stages()]).toEqual([[], ['reported']])
  // The record with the reported number is paid, and that removes the payment.
  booked(deposit(1, Date.now(), 'UTR1'))
  expect([await restart(), stages()]).toEqual([[], []])
})

test('the page with a bank account reopens until the payment is paid or has expired', async () => {
  const account = new WalletRechargeBean({ iban: 'LT48', noCashier: true })
  const told = vi.spyOn(KxToastWidget, 'showSuccess').mockReturnValue()
  const now = Date.now()
  // An equal deposit that was paid a minute earlier must not be taken for this one.
  const earlier = deposit(1, now - MINUTE)
  booked(earlier)
  // The later order must not replace this `startedAt`, as the next restart checks.
  payments.start({ account }, order, { startedAt: now })
  // The player orders the same deposit again. The server returns the same account, so it is still one payment.
  payments.start({ account }, order, { startedAt: now + 10_000 })
  expect(await restart()).toMatchObject([{ payment: { account: { iban: 'LT48' }, startedAt: now } }])
  booked(deposit(IN_PROGRESS), earlier)
  expect(await restart()).toHaveLength(1)
  // Without an answer nothing is known about the payment, so it has to stay.
  deposits.mockRejectedValueOnce(new Error('no answer'))
  expect(await restart()).toHaveLength(1)

  // A payment that has failed is marked as expired while its page is open, so that the player doesn't pay.
  const closed = vi.spyOn(pages.at(-1)!, 'close')
  booked(deposit(3), earlier)
  await payments.removeEnded()
  expect([closed.mock.calls.length, payments.list[0]!.until <= Date.now()]).toEqual([0, true])
  // Money that arrives after the payment was marked as expired still counts: the page closes and
  // the player is told once.
  booked(deposit(1), earlier)
  await payments.removeEnded()
  expect([payments.list, closed.mock.calls.length, told.mock.calls.length]).toEqual([[], 1, 1])

  booked(deposit(IN_PROGRESS))
  // Started eleven minutes ago, the payment is over even though a record is in progress, so no
  // page reopens.
  payments.start({ account }, order, { startedAt: now - 11 * MINUTE })
  expect(await restart()).toEqual([])
})

test('a payment page that loads after the player has left waits in the wallet, and opens once', () => {
  // `isHere: false` means that the player has gone elsewhere, so no page may open over what he is
  // doing.
  payments.start({ account: new WalletRechargeBean({ payUrl: '/1' }) }, order, { isHere: false })
  expect([payments.waiting.length, opened.mock.calls.length]).toEqual([1, 0])
  payments.open(payments.waiting[0]!)
  // Opening the payment page also takes the payment off the list, so it can't be opened a second
  // time.
  expect([opened.mock.lastCall![1], payments.list]).toMatchObject([{ url: '/1' }, []])
})
