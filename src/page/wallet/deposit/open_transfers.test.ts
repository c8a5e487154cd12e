import { beforeEach, expect, test, vi } from 'vitest'
import { ChannelListBean, WalletRechargeBean } from '@/api/wallet/deposit_bean'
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
vi.spyOn(navigator, 'page', 'get').mockReturnValue({ name: '/root' } as never)

const order = { payConfigId: 7, currency: 'PHP', amount: 2000 }
const deposit = (paymentStatus: number, time = Date.now()) =>
  new DepositRecords({
    currency: 'PHP',
    rechargeAmount: '2000',
    paymentStatus,
    createTime: recordTime(time),
  })
const booked = (...records: DepositRecords[]) =>
  deposits.mockResolvedValue(new WalletDepositsEntity({ records }))

let transfers: OpenTransfers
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
  opened.mockImplementation(() => {
    let close = () => {}
    const page = new Promise<void>((done) => (close = done))
    const layer = { close }
    pages.push(layer)
    return Object.assign(page, { layer }) as never
  })
  session.user = new UserModel({ id: (session.user.id ?? 0) + 1, token: `of ${session.user.id}` })
  booked()
  await startAnew()
})

test('a transfer comes back with all that was typed, until it is reported', async () => {
  const channel = new ChannelListBean({ id: 7, alias: 'BDO' })
  // The second time he only looks at it again.
  transfers.beginReport(order, channel)
  transfers.beginReport(order, channel)
  expect(transfers.list).toHaveLength(1)
  const { began } = transfers.list[0]!
  transfers.change(began, { order: { ...order, utr: 'UTR1' } })
  expect(kept.mock.lastCall![0]).toBe(`orders_transfers_${session.user.id}`)
  const transfer = { began, channel: { alias: 'BDO' }, order: { ...order, utr: 'UTR1' } }
  expect(await startAnew()).toMatchObject([{ transfer }])

  // Closed by himself, it waits in the wallet.
  pages.at(-1)!.close()
  await vi.waitFor(() => expect(transfers.closed).toHaveLength(1))
  expect([await startAnew(), transfers.closed.length]).toEqual([[], 1])
  transfers.reported({ utr: 'UTR1' })
  await vi.waitFor(() => expect(KxSharedPrefsUtil.containsKey(kept.mock.lastCall![0])).toBe(false))
  expect([await startAnew(), transfers.list]).toEqual([[], []])
})

test('an account that takes one transfer comes back until it has been paid, or its time is over', async () => {
  const account = new WalletRechargeBean({ iban: 'LT48' })
  const told = vi.spyOn(KxToastWidget, 'showSuccess').mockReturnValue()
  const now = Date.now()
  // An equal deposit of before is not it.
  const earlier = deposit(1, now - MINUTE)
  booked(earlier)
  transfers.beginPayment(order, account, now)
  // Ordered once more at once, it is still the same.
  transfers.beginPayment(order, account, now + 10_000)
  expect(await startAnew()).toMatchObject([{ transfer: { iban: 'LT48' }, currency: 'PHP' }])
  booked(deposit(IN_PROGRESS), earlier)
  expect(await startAnew()).toHaveLength(1)
  deposits.mockRejectedValueOnce(new Error('no answer'))
  expect(await startAnew()).toHaveLength(1)

  // Whoever still looks at it might pay once more.
  const close = vi.spyOn(pages.at(-1)!, 'close')
  booked(deposit(1), earlier)
  await transfers.dropEnded()
  expect([transfers.list, close.mock.calls.length, told.mock.calls.length]).toEqual([[], 1, 1])

  booked(deposit(IN_PROGRESS))
  transfers.beginPayment(order, account, now - 11 * MINUTE)
  expect(await startAnew()).toEqual([])
})
