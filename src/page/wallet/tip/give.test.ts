/*
 * Follows a tip through `give()`: the check, the one-time code if one is needed, and the sending,
 * with the ending that each way out returns. Also checks which records count as the same tip. The
 * calls to the server are mocked, and `beforeEach` restores answers that let a tip pass; a test
 * then changes those it is about. The shared variables `isHere` and `told` carry the form's state
 * in and the results of its callbacks out.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AcccountInfo } from '@/api/wallet/wallet_info_bean'
import { WalletTipsEntity, WalletTipsEntityRecords } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { NotSuccessException } from '@/network/response'
import { VerifyCodeDialog } from '@/page/account/account_verify/verify_code_dialog'
import { secretsStore } from '@/platform/secrets'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { WalletController } from '../wallet_controller'
import { give as giveGift, TIP, tipOf } from './give'

let money = 1
const tip = () => ({
  currency: 'USDT',
  isPublic: true,
  money: String(money++),
  playerId: '7',
  receivePlayerUsername: 'benjo',
})

/**
 * Saved orders have the player's id in their keys, so a new id keeps the orders of one test out of
 * the next.
 */
let player = 0
let told: string[]
let isHere: boolean
beforeEach(() => {
  isHere = true
  told = []
  vi.spyOn(secretsStore, 'set').mockResolvedValue()
  session.user = new UserModel({ id: ++player, token: 'mara' })
  session.site = new HallPlatformBean()
  locator.put('WalletController', () => new WalletController())
  vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
  vi.spyOn(KxToastWidget, 'showWarning').mockReturnValue()
  // A code is needed only if the site demands it and the account has that contact verified. Both
  // contacts are verified here, so the site's settings decide.
  vi.spyOn(WalletRepository, 'accountInfo').mockResolvedValue(
    new AcccountInfo({ verifyMobile: 1, verifyEmail: 1 }),
  )
  vi.spyOn(WalletRepository, 'sendTipCheck').mockResolvedValue()
  vi.spyOn(WalletRepository, 'sendTip').mockResolvedValue()
  vi.spyOn(WalletRepository, 'tips').mockResolvedValue(new WalletTipsEntity({ records: [] }))
})
afterEach(() => {
  locator.clear()
  vi.restoreAllMocks()
})

const give = () =>
  giveGift(tipOf(tip()), {
    isHere: () => isHere,
    onGiven: () => void told.push('given'),
    onRefused: (error) => void told.push(String(error)),
  })

// Amounts are compared as numbers without their sign, so '-2.50' fits 2.5, and names without
// regard to case. A record without a readable receiver counts as a match.
test.each([
  ['the tip', {}, 1],
  ['the tip in the other series of codes', { amount: '2.5', op: 10035 }, 1],
  ['no receiver', { expand: null }, 1],
  ['another amount', { amount: '-2.51' }, 0],
  ['another receiver', { expand: '{"receivePlayerUsername":"Benjo2"}' }, 0],
])('a record with %s', async (_, about, found) => {
  const record = { op: 20070, amount: '-2.50', currency: 'USDT', expand: '{"receivePlayerUsername":"Benjo"}' }
  const records = [new WalletTipsEntityRecords({ ...record, ...about })]
  vi.mocked(WalletRepository.tips).mockResolvedValue(new WalletTipsEntity({ records }))
  expect(await TIP.recordsLike({ ...tip(), money: '2.5' })).toHaveLength(found)
})

test('no tip is sent if the player leaves the form or logs out during the check', async () => {
  vi.mocked(WalletRepository.sendTipCheck).mockImplementationOnce(async () => void (isHere = false))
  expect(await give()).toBe('unsent')
  expect(KxToastWidget.showWarning).toHaveBeenCalledWith('order_left')
  vi.mocked(WalletRepository.sendTipCheck).mockImplementation(async () => {
    session.user = new UserModel({ token: 'other' })
  })
  // `isHere` is still false from the first attempt, so 'dropped' instead of 'unsent' shows that
  // the change of player is looked at first.
  expect(await give()).toBe('dropped')
  expect(WalletRepository.sendTip).not.toHaveBeenCalled()
})

test('nothing is sent after a refused check, nor without the code that the site needs', async () => {
  session.site = new HallPlatformBean({ verifyEmail: true, verifyMobile: true })
  // One answer for each dialog: the missing proof ends the first `give()`, and the two codes serve
  // the second, whose first code is refused.
  const proofs = [undefined, { source: 'email', code: '111111' }, { source: 'email', code: '222222' }]
  const ask = vi
    .spyOn(VerifyCodeDialog, 'show')
    .mockImplementation(() => Promise.resolve(proofs.shift()) as never)
  expect(await give()).toBe('unsent')
  expect(WalletRepository.sendTip).not.toHaveBeenCalled()

  vi.mocked(WalletRepository.sendTip).mockRejectedValueOnce(new NotSuccessException(10010010, 'Wrong code'))
  expect(await give()).toBe('done')
  expect(vi.mocked(WalletRepository.sendTip).mock.calls.map(([, code]) => code)).toEqual([
    { emailCode: '111111' },
    { emailCode: '222222' },
  ])
  // `autoStart` is false only when the same `give()` asks again after a wrong code.
  expect(ask.mock.calls.map(([{ type, autoStart }]) => [type, autoStart])).toEqual([
    ['email', true],
    ['email', true],
    ['email', false],
  ])

  vi.mocked(WalletRepository.sendTipCheck).mockRejectedValue(new NotSuccessException(10010702, 'Play first'))
  expect(await give()).toBe('failed')
  expect(told.at(-1)).toContain('Play first')
  // Still the two calls from before: a refused check ends `give()` ahead of the code and the
  // sending.
  expect(WalletRepository.sendTip).toHaveBeenCalledTimes(2)
})
