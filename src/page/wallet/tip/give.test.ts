import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AcccountInfo } from '@/api/wallet/wallet_info_bean'
import { WalletTipsEntity, WalletTipsEntityRecords } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { VerifyCodeDialog } from '@/page/account/account_verify/verify_code_dialog'
import { preferencesStore } from '@/platform/stores'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { give, tipOf } from './give'

const tip = { currency: 'USDT', isPublic: true, money: '2.5', playerId: '7', receivePlayerUsername: 'benjo' }
const record = (orderNo: string, money = '-2.50', receiver = 'Benjo', op = 20070) =>
  new WalletTipsEntityRecords({
    orderNo,
    op,
    amount: money,
    currency: 'USDT',
    coinsTimeLong: Date.now(),
    expand: JSON.stringify({ receivePlayerUsername: receiver }),
  })
const page = (records: WalletTipsEntityRecords[]) => new WalletTipsEntity({ records })
const lost = NetworkErrorType.networkError.toException()

let player = 0
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(preferencesStore, 'set').mockResolvedValue()
  session.user = new UserModel({ id: ++player, token: 'mara' })
  session.site = new HallPlatformBean()
  vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
  vi.spyOn(KxToastWidget, 'showWarning').mockReturnValue()
  vi.spyOn(WalletRepository, 'accountInfo').mockResolvedValue(
    new AcccountInfo({ verifyMobile: 1, verifyEmail: 1 }),
  )
  vi.spyOn(WalletRepository, 'sendTipCheck').mockResolvedValue()
  vi.spyOn(WalletRepository, 'sendTip').mockResolvedValue()
  vi.spyOn(WalletRepository, 'tips').mockResolvedValue(page([record('1')]))
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

test.each([
  ['the same tip from before', [record('1')], 'unknown'],
  ['the tip', [record('2'), record('1')], 'given'],
  ['the tip in the other series of codes', [record('2', '2.5', 'Benjo', 10035)], 'given'],
  ['another amount', [record('2', '2.51')], 'unknown'],
  ['another receiver', [record('2', '-2.50', 'Benjo2')], 'unknown'],
])('the answer is lost, and the records show %s', async (_, later, outcome) => {
  vi.mocked(WalletRepository.sendTip).mockRejectedValue(lost)
  vi.mocked(WalletRepository.tips)
    .mockResolvedValue(page(later))
    .mockResolvedValueOnce(page([record('1')]))
  const result = give(tipOf(tip))
  await vi.runAllTimersAsync()
  expect(await result).toBe(outcome)
  expect(WalletRepository.sendTip).toHaveBeenCalledOnce()
})

test('whoever tries again after a lost answer gives once; what has not arrived goes out', async () => {
  const tips = vi.mocked(WalletRepository.tips)
  const tellsArrival = vi.spyOn(KxToastWidget, 'showPrompt').mockReturnValue()
  const attempt = async (of = tip) => {
    const result = give(tipOf(of))
    await vi.runAllTimersAsync()
    return result
  }
  vi.mocked(WalletRepository.sendTip).mockRejectedValueOnce(lost)
  tips.mockResolvedValueOnce(page([record('1')])).mockRejectedValue(lost)
  expect(await attempt()).toBe('unknown')
  // The line is still down.
  expect(await attempt()).toBe('unknown')
  expect(WalletRepository.sendTip).toHaveBeenCalledOnce()

  tips.mockResolvedValue(page([record('2'), record('1')]))
  expect(await attempt({ ...tip, money: '2.50' })).toBe('arrived')
  expect(tellsArrival).toHaveBeenCalledOnce()
  expect(WalletRepository.sendTip).toHaveBeenCalledOnce()
  expect(await attempt()).toBe('given')
  expect(WalletRepository.sendTip).toHaveBeenCalledTimes(2)

  vi.mocked(WalletRepository.sendTip).mockRejectedValueOnce(lost)
  expect(await attempt()).toBe('unknown')
  expect(await attempt()).toBe('given')
})

test('a tip that one player has begun does not go out in the name of the next', async () => {
  vi.mocked(WalletRepository.sendTipCheck).mockImplementation(async () => {
    session.user = new UserModel({ token: 'other' })
  })
  expect(await give(tipOf(tip))).toBe('dropped')
  expect(WalletRepository.sendTip).not.toHaveBeenCalled()
})

test('nothing goes out after a refused check, nor without the code that the site asks for', async () => {
  session.site = new HallPlatformBean({ verifyEmail: true, verifyMobile: true })
  const proofs = [undefined, { source: 'email', code: '111111' }, { source: 'email', code: '222222' }]
  const ask = vi
    .spyOn(VerifyCodeDialog, 'show')
    .mockImplementation(() => Promise.resolve(proofs.shift()) as never)
  expect(await give(tipOf(tip))).toBe('dropped')
  expect(WalletRepository.sendTip).not.toHaveBeenCalled()

  vi.mocked(WalletRepository.sendTip).mockRejectedValueOnce(new NotSuccessException(10010010, 'Wrong code'))
  expect(await give(tipOf(tip))).toBe('given')
  expect(vi.mocked(WalletRepository.sendTip).mock.calls.map(([, code]) => code)).toEqual([
    { emailCode: '111111' },
    { emailCode: '222222' },
  ])
  expect(ask.mock.calls.map(([{ type, autoStart }]) => [type, autoStart])).toEqual([
    ['email', true],
    ['email', true],
    ['email', false],
  ])

  vi.mocked(WalletRepository.sendTipCheck).mockRejectedValue(new NotSuccessException(10010702, 'Play first'))
  await expect(give(tipOf(tip))).rejects.toThrow('Play first')
  expect(WalletRepository.sendTip).toHaveBeenCalledTimes(2)
})
