import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import type { SubFiatTypeBean } from '@/api/wallet/withdraw_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { NetworkErrorType, ResponseModel } from '@/network/response'
import { resetPlayer } from '@/session/session'
import { CurrentPageEnum } from '../current_page'
import type { WalletPages } from '../wallet_pages'
import { closeWallet, methods, openWallet, settled } from './test_wallet'

const { withdraw_fiat, withdraw_crypto } = CurrentPageEnum

let pages: WalletPages
beforeEach(async () => void (pages = await openWallet(withdraw_fiat)))
afterEach(closeWallet)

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

test('what is typed for a method stays with it, and begins the form of one without an account', () => {
  const { state } = pages.withdrawal
  const form = () => [state.account.commonAccountController.text, state.account.recipientNameController.text]
  const type = (account: string, name: string) => {
    state.account.commonAccountController.text = account
    state.account.recipientNameController.text = name
  }
  type('0918', 'Vera')
  pages.withdrawal.selectMethod(2)
  expect(form()).toEqual(['0918', 'Vera'])
  type('0919', 'Benjo')
  pages.withdrawal.selectMethod(1)
  pages.withdrawal.selectMethod(2)
  expect(form()).toEqual(['0919', 'Benjo'])
  pages.withdrawal.selectMethod(0)
  expect(form()).toEqual(['0917', 'Mara'])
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
  pages.wallet.state.walletList[0]!.wallet = '50'
  expect(fiat.maximumValue).toBe('50')
  expect(fiat.block).toMatch(/less than the minimum/)
})

test('a coin with 18 digits loses none of them', async () => {
  await show(withdraw_crypto)
  const { state } = pages.withdrawal
  expect(state.crypto).toMatchObject({ currency: 'USDT', singleLimitMoneyMax: '1000000' })
  expect([state.cryptoAddressController.text, state.network]).toEqual(['0xabc', 'ETH'])
  expect(pages.withdrawal.savedAccount?.account).toBe('0xabc')
  state.crypto.terms!.singleLimitMoneyMax = '9999999999'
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
