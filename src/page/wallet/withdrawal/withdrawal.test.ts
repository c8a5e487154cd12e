import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { AcccountInfo, CurrencyRatioBean, WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { TipConfigEntity } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import {
  ExchangeVOList,
  ListPlayerExchange,
  SubFiatTypeBean,
  WalletConfigFee,
} from '@/api/wallet/withdraw_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { NetworkErrorType, ResponseModel } from '@/network/response'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { CurrentPageEnum } from '../current_page'
import { WalletController } from '../wallet_controller'
import { WalletPages } from '../wallet_pages'

const { withdraw_fiat, withdraw_crypto } = CurrentPageEnum
const method = (type: string, currency: string, min: string, max: string, networks?: string) =>
  new SubFiatTypeBean({ type, currency, singleLimitMoneyMin: min, singleLimitMoneyMax: max, networks })

const methods: Record<string, SubFiatTypeBean[]> = {
  PHP: [method('GCash', 'PHP', '100', '5000'), method('BANK', 'PHP', '500', '90000')],
  EUR: [method('SEPA', 'EUR', '20', '900')],
  USDT: [method('', 'USDT', '10', '1000000', 'TRX,ETH')],
  BTC: [method('', 'BTC', '0.001', '10', 'BTC')],
}
const saved: Record<string, Partial<ExchangeVOList>[]> = {
  PHP: [
    { type: 'GCash', account: '0917', name: 'Mara' },
    { type: 'BANK', account: '555', name: 'Mara L' },
  ],
  USDT: [{ account: '0xabc', network: 'ETH' }],
}

let pages: WalletPages
let wallet: WalletController
const settled = () => new Promise((done) => setTimeout(done, 20))

beforeEach(async () => {
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  vi.spyOn(HomeReportEvent, 'refreshListCurrency').mockImplementation(() => {})
  vi.spyOn(BonusRepository, 'listRechargeTasks').mockResolvedValue(new BonusDepositDataBean())
  vi.spyOn(WalletRepository, 'tipMaxMin').mockResolvedValue(new TipConfigEntity())
  vi.spyOn(WalletRepository, 'accountInfo').mockResolvedValue(new AcccountInfo())
  vi.spyOn(WalletRepository, 'getCurrencyRatioList').mockResolvedValue(
    Object.entries({ USDT: '1', PHP: '0.02', BTC: '60000', EUR: '1.1' }).map(
      ([currency, value]) => new CurrencyRatioBean({ currency, value }),
    ),
  )
  vi.spyOn(WalletRepository, 'getWalletInfo').mockResolvedValue([
    new WalletInfoBean({ currency: 'PHP', type: 2, wallet: '20000' }),
    new WalletInfoBean({ currency: 'EUR', type: 2, wallet: '10' }),
    new WalletInfoBean({ currency: 'USDT', type: 1, wallet: '1234567890.12345678' }),
    new WalletInfoBean({ currency: 'BTC', type: 1, wallet: '1' }),
  ])
  vi.spyOn(WalletRepository, 'getCashConfigFiat').mockImplementation(async (code) => methods[code] ?? [])
  vi.spyOn(WalletRepository, 'cashConfigFee').mockImplementation(
    async () => new WalletConfigFee({ dayCashCount: 5, datWithdrawCount: 1, remainingWithdrawalsNumber: 2 }),
  )
  vi.spyOn(WalletRepository, 'postListExchangeBank').mockResolvedValue([])
  vi.spyOn(WalletRepository, 'listPlayerExchange').mockImplementation(async (currency) => [
    new ListPlayerExchange({
      exchangeVOList: (saved[currency] ?? []).map((one) => new ExchangeVOList({ ...one, currency })),
    }),
  ])
  session.user = new UserModel({ id: 7, token: 'token' })
  wallet = locator.put('WalletController', () => new WalletController())
  Object.assign(wallet.state, { selectedCurrency: 'php', selectedCurrencyType: 2 })
  pages = locator.put('WalletPages', () => new WalletPages())
  pages.open(withdraw_fiat)
  await settled()
})
afterEach(() => {
  locator.clear()
  vi.restoreAllMocks()
})

async function show(currentPage: CurrentPageEnum) {
  pages.state.currentPage = currentPage
  await settled()
}

test('each method brings its limits and the account that was used with it', () => {
  const { state } = pages.withdrawal
  const { fiat } = state
  const form = () => [
    fiat.singleLimitMoneyMin,
    fiat.maximumValue,
    state.account.commonAccountController.text,
    state.account.bankAccountController.text,
  ]
  expect(fiat).toMatchObject({
    cashConfigLoading: false,
    cashConfigFailed: false,
    currency: 'PHP',
    block: null,
  })
  expect(form()).toEqual(['100', '5000', '0917', ''])
  pages.withdrawal.selectMethod(1)
  expect(form()).toEqual(['500', '20000', '', '555'])
})

test('the typed amount is judged at every letter, and a new balance counts at once', async () => {
  const { fiat } = pages.withdrawal.state
  const { amountController } = fiat
  const judged = (text: string) => {
    amountController.text = text
    return [fiat.brokenLimit, fiat.amountState]
  }
  expect([judged('99'), judged('100'), judged('5001'), judged('')]).toEqual([
    ['min', 0],
    [null, 2],
    ['max', 0],
    [null, 2],
  ])
  wallet.state.walletList[0]!.wallet = '50'
  expect(fiat.maximumValue).toBe('50')
  expect(fiat.block).toMatch(/less than the minimum/)
})

test('a coin with 18 digits loses none of them', async () => {
  await show(withdraw_crypto)
  const { state } = pages.withdrawal
  expect(state.crypto).toMatchObject({ currency: 'USDT', singleLimitMoneyMax: '1000000' })
  expect([state.cryptoAddressController.text, state.network]).toEqual(['0xabc', 'ETH'])
  state.crypto.cashConfigList[0]!.singleLimitMoneyMax = '9999999999'
  expect(state.crypto.maximumValue).toBe('1234567890.12345678')
})

test('an answer for another coin never fills the form', async () => {
  let answer = (_: SubFiatTypeBean[]) => {}
  vi.mocked(WalletRepository.getCashConfigFiat).mockReturnValueOnce(new Promise((done) => (answer = done)))
  await show(withdraw_crypto)
  const { state } = pages.withdrawal
  expect(state.crypto.cashConfigLoading).toBe(true)
  pages.selectCurrency(new WalletInfoBean({ currency: 'BTC' }))
  await settled()
  answer(methods.USDT!)
  await settled()
  expect(state.crypto).toMatchObject({ cashConfigLoading: false, singleLimitMoneyMin: '0.001' })
  expect([state.cryptoAddressController.text, state.network]).toEqual(['', 'BTC'])
})

test('a transfer shows the form of its target until the player goes back', async () => {
  const { withdrawal } = pages
  withdrawal.state.transfer = {
    coin_left: 'PHP',
    money_left: '1000',
    coin_right: 'USDT',
    money_right: '20',
    selectedCurrencyExchangeType: 1,
    balanceAfterExchange: '20',
  }
  await settled()
  expect(withdrawal.shown).toMatchObject({ isCrypto: true, currency: 'USDT', maximumValue: '20' })
  withdrawal.resetAndInitData()
  await settled()
  expect(withdrawal.shown).toMatchObject({ isCrypto: false, currency: 'PHP', maximumValue: '5000' })
})

test('euros need the identity check first, unless it is on its way', async () => {
  const answer = (data: unknown) => new ResponseModel(200, { code: 0, data })
  const check = vi.spyOn(UserRepository, 'getKYCINFOByLevel').mockResolvedValue(answer({ auditStatus: 2 }))
  pages.selectCurrency(new WalletInfoBean({ currency: 'EUR' }))
  await settled()
  expect(pages.withdrawal.state.needKycForWithdraw).toBe(true)
  check.mockResolvedValue(answer({ auditStatus: 1 }))
  await pages.withdrawal.load()
  expect(pages.withdrawal.state.needKycForWithdraw).toBe(false)
})

test('without a line the pages say so, and a refusal leaves the rest of the wallet', async () => {
  const toast = vi.spyOn(KxToastWidget, 'showWarning').mockImplementation(() => {})
  const { fiat } = pages.withdrawal.state
  vi.mocked(WalletRepository.cashConfigFee).mockRejectedValueOnce(new Error('refused'))
  await pages.withdrawal.load()
  expect([fiat.cashConfigFailed, pages.state.isNetworkError]).toEqual([true, false])
  vi.mocked(WalletRepository.cashConfigFee).mockRejectedValueOnce(NetworkErrorType.networkError.toException())
  await pages.withdrawal.load()
  expect([fiat.cashConfigLoading, pages.state.isNetworkError]).toEqual([false, true])
  expect(toast).toHaveBeenCalledOnce()
  await pages.getWalletData()
  expect([fiat.cashConfigFailed, pages.state.isNetworkError]).toEqual([false, false])
})

test('another player finds nothing of the one before', async () => {
  pages.withdrawal.state.fiat.amountController.text = '700'
  resetPlayer()
  await nextTick()
  expect(pages.state.isOpen).toBe(false)
  expect(pages.withdrawal.state.playerExchangeList).toEqual([])
  expect(pages.withdrawal.state.account.commonAccountController.text).toBe('')
  expect(pages.withdrawal.state.fiat).toMatchObject({ cashConfigList: [], amountController: { text: '' } })
})
