import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AcccountInfo } from '@/api/wallet/wallet_info_bean'
import { WalletTipsEntity, WalletTipsEntityRecords } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { VerifyCodeDialog } from '@/page/account/account_verify/verify_code_dialog'
import { secretsStore } from '@/platform/secrets'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { give as giveGift, tipOf } from './give'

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
let told: string[]
let isHere: boolean
beforeEach(() => {
  isHere = true
  told = []
  vi.useFakeTimers()
  vi.spyOn(secretsStore, 'set').mockResolvedValue()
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

const give = (of = tip) =>
  giveGift(tipOf(of), {
    isHere: () => isHere,
    given: () => void told.push('given'),
    refused: (error) => void told.push(String(error)),
  })

test.each([
  ['the same tip from before', [record('1')], 'unknown'],
  ['the tip', [record('2'), record('1')], 'done'],
  ['the tip in the other series of codes', [record('2', '2.5', 'Benjo', 10035)], 'done'],
  ['another amount', [record('2', '2.51')], 'unknown'],
  ['another receiver', [record('2', '-2.50', 'Benjo2')], 'unknown'],
])('the answer is lost, and the records show %s', async (_, later, ending) => {
  vi.mocked(WalletRepository.sendTip).mockRejectedValue(lost)
  vi.mocked(WalletRepository.tips)
    .mockResolvedValue(page(later))
    .mockResolvedValueOnce(page([record('1')]))
  const result = give()
  await vi.runAllTimersAsync()
  expect([await result, told]).toEqual([ending, ending === 'done' ? ['given'] : []])
  expect(WalletRepository.sendTip).toHaveBeenCalledOnce()
})

test('a tip whose form was left during the check does not go out, nor in the name of the next player', async () => {
  vi.mocked(WalletRepository.sendTipCheck).mockImplementationOnce(async () => void (isHere = false))
  expect(await give()).toBe('unsent')
  expect(KxToastWidget.showWarning).toHaveBeenCalledWith('order_left')
  vi.mocked(WalletRepository.sendTipCheck).mockImplementation(async () => {
    session.user = new UserModel({ token: 'other' })
  })
  expect(await give()).toBe('dropped')
  expect(WalletRepository.sendTip).not.toHaveBeenCalled()
})

test('nothing goes out after a refused check, nor without the code that the site asks for', async () => {
  vi.mocked(WalletRepository.tips).mockResolvedValue(page([]))
  session.site = new HallPlatformBean({ verifyEmail: true, verifyMobile: true })
  const proofs = [undefined, { source: 'email', code: '111111' }, { source: 'email', code: '222222' }]
  const ask = vi
    .spyOn(VerifyCodeDialog, 'show')
    .mockImplementation(() => Promise.resolve(proofs.shift()) as never)
  expect(await give()).toBe('declined')
  expect(WalletRepository.sendTip).not.toHaveBeenCalled()

  vi.mocked(WalletRepository.sendTip).mockRejectedValueOnce(new NotSuccessException(10010010, 'Wrong code'))
  expect(await give()).toBe('done')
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
  expect(await give()).toBe('refused')
  expect(told.at(-1)).toContain('Play first')
  expect(WalletRepository.sendTip).toHaveBeenCalledTimes(2)
})
