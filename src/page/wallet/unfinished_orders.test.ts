/*
 * Checks that the player is told once how his open orders ended, also across restarts and logouts.
 * The tests keep orders in `Doubts`, or place one, and mock the record lists in which the ends are
 * looked up. `restart` then runs `followOrders` on fake time and returns the toasts that were
 * gathered in `told`. That list is shared, so toasts from before the restart are returned too.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  DepositRecords,
  WalletDepositsEntity,
  WalletTipsEntity,
  WalletTipsEntityRecords,
  WithdrawalRecords,
  WithdrawalsEntity,
} from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { Doubts } from '@/network/doubts'
import { place } from '@/network/orders'
import { secretsStore } from '@/platform/secrets'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { followOrders } from './unfinished_orders'

const coins = { currency: 'USDT', money: '2.5', playerId: '7' }

class Wallet extends Controller {
  /**
   * Has to return a promise, since `followOrders` calls `catch` on the result after each toast.
   */
  renewBalances = async () => {}
}

let told: string[]
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(secretsStore, 'set').mockResolvedValue()
  session.user = new UserModel({ id: 7, token: 'token' })
  locator.put('WalletController', () => new Wallet() as never)
  told = []
  vi.spyOn(KxToastWidget, 'showPrompt').mockImplementation((text) => void told.push(text))
  vi.spyOn(KxToastWidget, 'showWarning').mockImplementation((text) => void told.push(text))
})
afterEach(() => {
  locator.clear()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/**
 * Plays an app start and the 100 seconds after it. `splice(0)` empties `told`, so a second call
 * returns only what was said since the first. The invisible marks that isolate text direction are
 * removed to keep the expected texts readable.
 */
async function restart() {
  followOrders()
  await vi.advanceTimersByTimeAsync(100_000)
  return told.splice(0).map((text) => text.replace(/[\u2068\u2069]/g, ''))
}

test('after a restart the player hears once how each of his orders has ended', async () => {
  const abouts = {
    'deposit 300': { deposit: { currency: 'PHP', amount: 300 } },
    'withdraw 500': { withdrawal: { currency: 'PHP', amount: 500, withdrawAccount: '0917' } },
    'tip 2.5': { tip: { ...coins, isPublic: true, receivePlayerUsername: 'Benjo' } },
    'rain that never fell': { rain: { ...coins, peopleTotal: 5, roomId: 1 } },
  }
  // Gives each order its own time, one millisecond apart. Record 1 is already known to each of
  // them, so only a record with another number, such as 2 below, can be the order itself.
  let sent = Date.now()
  for (const [wish, about] of Object.entries(abouts))
    void new Doubts().keep(wish, { sent: sent++, known: ['1'], about })
  vi.spyOn(WalletRepository, 'deposits').mockResolvedValue(
    new WalletDepositsEntity({
      records: [new DepositRecords({ orderNumber: '2', currency: 'PHP', rechargeAmount: '300' })],
    }),
  )
  vi.spyOn(WalletRepository, 'withdrawals').mockResolvedValue(
    new WithdrawalsEntity({
      records: [
        new WithdrawalRecords({ withdrawOrderNumber: '2', currency: 'PHP', withdrawMoney: '500.00' }),
      ],
    }),
  )
  const expand = JSON.stringify({ receivePlayerUsername: 'Benjo' })
  // The amount is negative because the money left the wallet; it still has to match the tip of
  // 2.5. The receiver is found only in the JSON of `expand`.
  const tip = new WalletTipsEntityRecords({
    orderNo: '2',
    op: 20070,
    amount: '-2.5',
    currency: 'USDT',
    expand,
  })
  // The list for gifts that aren't tips stays empty, so the rain finds no record and is reported
  // as not gone through.
  vi.spyOn(WalletRepository, 'tips').mockImplementation(
    async (_page, _filter, isTip) => new WalletTipsEntity({ records: isTip ? [tip] : [] }),
  )
  // Sorted, because the order in which the toasts appear doesn't matter here.
  expect((await restart()).sort()).toEqual([
    'Deposit · ₱300.00: Go to the record tab to check the deposit order status.',
    'Money Rain · 2.50 USDT: This did not go through. Please try again.',
    'Tips · 2.50 USDT · Benjo: send success',
    'Withdraw · ₱500.00: Submitted',
  ])
  // Nothing is left to tell at the next start.
  expect(await restart()).toEqual([])
  // Who has been told, and gives the same again, means another one.
  expect(Object.keys(abouts).filter((wish) => new Doubts().of(wish))).toEqual(['rain that never fell'])
})

const about = { withdrawal: { currency: 'PHP', amount: 500, withdrawAccount: '0917' } }
/**
 * Makes one record for each number, all of 500 pesos, so that only the number tells a new
 * withdrawal from an old one.
 */
const withdrawals = (...numbers: string[]) =>
  new WithdrawalsEntity({
    records: numbers.map(
      (withdrawOrderNumber) =>
        new WithdrawalRecords({ withdrawOrderNumber, currency: 'PHP', withdrawMoney: '500.00' }),
    ),
  })

// The logout comes after 1 second and the request takes 6. Back after 3000 means a login at second
// 4, while the request still runs; back after 9000 means second 10, when it has long ended.
test.each([
  ['before the answer', 3000],
  ['after it', 9000],
])('who logs out over a withdrawal, and is back %s, hears that it has worked', async (_, back) => {
  const records = vi.spyOn(WalletRepository, 'withdrawals').mockResolvedValue(withdrawals('1'))
  const send = async () => {
    await new Promise((done) => setTimeout(done, 6000))
    // The new withdrawal, number 2, is in the records only once the request has ended.
    records.mockResolvedValue(withdrawals('2', '1'))
  }
  // Differs between the two cases, so that neither meets an order kept by the other.
  const wish = `500 pesos, back after ${back}`
  void place({ wish, about, repeats: 'booksAgain', send, look: async () => [], done: () => {} })
  await vi.advanceTimersByTimeAsync(1000)
  session.user = new UserModel()
  await vi.advanceTimersByTimeAsync(back)
  session.user = new UserModel({ id: 7, token: 'another' })
  expect(await restart()).toEqual(['Withdraw · ₱500.00: Submitted'])
})

test('who logs out and in while it is being asked after an order still hears of it', async () => {
  const records = vi.spyOn(WalletRepository, 'withdrawals').mockResolvedValue(withdrawals('1'))
  void new Doubts().keep('withdraw 500', { sent: Date.now(), known: ['1'], about })
  followOrders()
  // Up to now the records hold just number 1, which was known before, so the order is still open
  // when the session changes. The single toast expected below also shows that the two calls of
  // `followOrders` don't both report it.
  await vi.advanceTimersByTimeAsync(6000)
  session.user = new UserModel({ id: 7, token: 'another' })
  records.mockResolvedValue(withdrawals('3', '1'))
  expect(await restart()).toEqual(['Withdraw · ₱500.00: Submitted'])
})
