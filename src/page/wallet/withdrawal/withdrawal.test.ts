/*
 * Checks the withdrawal form from the outside: a test changes an answer of the fake server, a
 * balance or an entry, lets the form load, and then reads its limits, block, accounts and
 * readiness. Tests share the `pages` variable, which is filled anew before each test. Where a test
 * replaces an answer, it does so before the step that triggers the request, since the form asks as
 * soon as the page or currency changes. Answers set with a `Once` call serve one request, after
 * which the fake server's usual answer returns.
 */
import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import {
  CashfeeList,
  ConfigVipRewardVO,
  LevelList,
  SubFiatTypeBean,
  WalletConfigFee,
  WithdrawBankBean,
} from '@/api/wallet/withdraw_bean'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { tellOwners } from '@/network/pushes'
import { NetworkErrorType, ResponseModel } from '@/network/response'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { resetPlayer, session } from '@/session/session'
import { CurrentPageEnum } from '../current_page'
import type { WalletPages } from '../wallet_pages'
import { orderOf } from './order'
import { closeWallet, methods, openWallet, settled } from './test_wallet'

const { withdraw_fiat, withdraw_crypto } = CurrentPageEnum

let pages: WalletPages
beforeEach(async () => void (pages = await openWallet(withdraw_fiat)))
afterEach(closeWallet)

/**
 * Positions in `methods.PHP`: 0 is GCash, 1 is BANK, 2 is Maya.
 */
const select = (at: number) => pages.withdrawal.selectMethod(methods.PHP![at]!)

/**
 * Setting the page starts the load of the other form, so the wait is needed before its values can
 * be read.
 */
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
  // GCash allows 5000, less than the balance of 20000, so the method sets the maximum.
  expect(form()).toEqual(['100', '5000', '0917', ''])
  select(1)
  // BANK allows 90000, so here the balance of 20000 is the maximum. Its account goes into the bank
  // field, and the common field is emptied.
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
  // Maya has no saved account, so it takes over what was typed for GCash.
  select(2)
  expect(form()).toEqual(['0918', 'Vera'])
  type('0919', 'Benjo')
  // Leaves Maya for BANK and comes back: Maya must show its own entries now, not those of the
  // method shown before it.
  select(1)
  select(2)
  expect(form()).toEqual(['0919', 'Benjo'])
  // The entries typed for Maya haven't overwritten those of GCash.
  select(0)
  expect(form()).toEqual(['0918', 'Vera'])
})

test('the typed amount is judged at every letter, and a new balance counts at once', async () => {
  const { fiat } = pages.withdrawal.state
  const { amountController } = fiat
  const judged = (text: string) => {
    amountController.text = text
    return [fiat.brokenLimit, fiat.amountState]
  }
  // The limits of GCash are 100 and 5000. The minimum itself is allowed, and an empty field breaks
  // no limit, so a player who hasn't typed yet sees no error.
  expect([judged('99'), judged('100'), judged('5001'), judged('')]).toEqual([
    ['min', 0],
    [null, 2],
    ['max', 0],
    [null, 2],
  ])
  // Changes the PHP balance in place, without a load. 50 is less than the 100 that GCash needs, so
  // no amount is possible and the form is blocked.
  pages.wallet.state.walletList[0]!.wallet = '50'
  expect(fiat.maximumValue).toBe('50')
  expect(fiat.block).toMatch(/less than the minimum/)
})

test('the form waits for the balances, and does not take them for 0', async () => {
  const { wallet, withdrawal } = pages
  wallet.state.walletList = []
  // Refuses one request only. The second call below gets the usual balances.
  vi.mocked(WalletRepository.getWalletInfo).mockRejectedValueOnce(new Error('refused'))
  await wallet.getWalletInfo().catch(() => {})
  // A balance of 0 would block the form with a message about the minimum. An unknown balance must
  // keep it loading instead.
  expect([withdrawal.isLoading, withdrawal.isReady]).toEqual([true, false])
  await wallet.getWalletInfo()
  expect([withdrawal.isLoading, withdrawal.isReady, withdrawal.shown.block]).toEqual([false, true, null])
})

test('the page chooses no currency before the balances have loaded', async () => {
  const { state } = pages.wallet
  pages.close()
  // Brings back the state before the first answer: a currency is remembered from earlier, but no
  // balance is known.
  Object.assign(state, { walletList: [], selectedCurrency: 'usdt', selectedCurrencyType: 1 })
  session.site = new HallPlatformBean({ areaCurrency: 'EUR' })
  vi.mocked(WalletRepository.getWalletInfo).mockRejectedValueOnce(new Error('refused'))
  pages.open()
  await settled()
  // Neither the remembered `usdt` nor the site's EUR is taken as long as the balances are missing.
  expect([pages.currency, state.walletFailed]).toEqual(['', true])
  await pages.wallet.getWalletInfo()
  await settled()
  expect(pages.currency).toBe('PHP')
})

test('a deposit that must be bet first blocks the open form at once', async () => {
  // Stays in force for all further requests, unlike a `Once` answer, so it doesn't matter how
  // often the push makes the form reload.
  vi.mocked(WalletRepository.cashConfigFee).mockResolvedValue(
    new WalletConfigFee({ exchangeNeedWater: '1000' }),
  )
  tellOwners('push_recharge_success', {})
  // The push gives no promise to wait for, so the block is polled until the reload has brought it.
  await vi.waitFor(() => expect(pages.withdrawal.shown.block).toContain('1000'))
})

test('a coin can be sent on all its networks, and each has the terms of its own row', async () => {
  await show(withdraw_crypto)
  const { crypto } = pages.withdrawal.state
  // 5 is within the limits of BSC but below the minimum of 10 on TRX and ETH. `orderOf` still
  // returns an order there, so it can't be relied on to check the limits.
  crypto.amountController.text = '5'
  const terms = crypto.networks.map(({ value }) => {
    crypto.network = value
    const { singleLimitMoneyMin, maximumValue } = crypto
    return [value, singleLimitMoneyMin, maximumValue, orderOf(pages.withdrawal)?.payConfigId]
  })
  // BSC comes from the first row, TRX and ETH from the second. The row's id must go into the
  // order, or it would be sent under the terms of another network.
  const [small, large] = methods.USDT!
  expect(terms).toEqual([
    ['BSC', '1', '5', small!.id],
    ['TRX', '10', '1000000', large!.id],
    ['ETH', '10', '1000000', large!.id],
  ])
})

test('a new form starts with a method that can pay out the balance', async () => {
  const { wallet, withdrawal } = pages
  wallet.state.walletOf('PHP')!.wallet = '300'
  wallet.state.walletOf('USDT')!.wallet = '3'
  // Leaves out GCash, so BANK comes first. Its minimum of 500 is more than the balance of 300, so
  // the form must pass over it and start with Maya, which needs 100.
  vi.mocked(WalletRepository.getCashConfigFiat).mockResolvedValueOnce(methods.PHP!.slice(1))
  withdrawal.resetAndInitData()
  await withdrawal.load()
  expect([withdrawal.shown.method?.type, withdrawal.shown.block]).toEqual(['Maya', null])
  await show(withdraw_crypto)
  // The player has less than 10 USDT, the minimum on the networks of his saved addresses. So none of these addresses
  // is filled in.
  const { state, shown } = withdrawal
  expect([shown.network, shown.block, state.cryptoAddressController.text]).toEqual(['BSC', null, ''])
})

test('a coin with 18 digits loses none of them', async () => {
  await show(withdraw_crypto)
  const { state } = pages.withdrawal
  expect(state.crypto).toMatchObject({ currency: 'USDT', singleLimitMoneyMax: '1000000' })
  // The last saved address is filled in together with its network.
  expect([state.cryptoAddressController.text, state.crypto.network]).toEqual(['0xabc', 'ETH'])
  expect(pages.withdrawal.savedAccount?.account).toBe('0xabc')
  // Lifts the limit above the balance, so that the balance becomes the maximum. As a number it
  // would be rounded; it must come through as the same text.
  state.crypto.method!.singleLimitMoneyMax = '9999999999'
  expect(state.crypto.maximumValue).toBe('1234567890.12345678')
})

test('an answer for another coin never fills the form', async () => {
  // Keeps the resolver of the USDT request, so that the test decides when its answer arrives. The
  // empty function only serves until the promise is created.
  let answer = (_: SubFiatTypeBean[]) => {}
  vi.mocked(WalletRepository.getCashConfigFiat).mockReturnValueOnce(new Promise((done) => (answer = done)))
  await show(withdraw_crypto)
  const { state } = pages.withdrawal
  expect(state.crypto.cashConfigLoading).toBe(true)
  pages.selectCurrency(new WalletInfoBean({ currency: 'BTC' }))
  await settled()
  // The USDT answer arrives after the form has changed to BTC and finished loading. It must be
  // dropped, or the minimum would be 1 or 10 instead of 0.001.
  answer(methods.USDT!)
  await settled()
  expect(state.crypto).toMatchObject({ cashConfigLoading: false, singleLimitMoneyMin: '0.001' })
  // BTC has no saved address. Its only network is chosen all the same.
  expect([state.cryptoAddressController.text, state.crypto.network]).toEqual(['', 'BTC'])
})

test('a transfer shows the form of its target until the player goes back', async () => {
  const { withdrawal } = pages
  // 1000 PHP become 20 USDT at the rate of 0.02.
  withdrawal.state.transfer = {
    coin_left: 'PHP',
    money_left: '1000',
    coin_right: 'USDT',
    money_right: '20',
    fees: { fee: '0', feeRatio: '0' },
    selectedCurrencyExchangeType: 1,
    balanceAfterExchange: '20',
  }
  await settled()
  // The page is still the one for fiat, yet the crypto form is shown. Its maximum is the balance
  // after the exchange, not the much larger USDT balance in the wallet.
  expect(withdrawal.shown).toMatchObject({ isCrypto: true, currency: 'USDT', maximumValue: '20' })
  withdrawal.resetAndInitData()
  await settled()
  expect(withdrawal.shown).toMatchObject({ isCrypto: false, currency: 'PHP', maximumValue: '5000' })
})

test('euros need the identity check first, unless it has been submitted', async () => {
  // A refusal by the server also comes with HTTP status 200; the `code` inside the answer tells
  // them apart.
  const answer = (data: unknown) => new ResponseModel(200, { code: 0, data })
  const check = vi.spyOn(UserRepository, 'getKYCINFOByLevel').mockResolvedValue(answer({ auditStatus: 2 }))
  pages.selectCurrency(new WalletInfoBean({ currency: 'EUR' }))
  await settled()
  expect(pages.withdrawal.state.needKycForWithdraw).toBe(true)
  // `isIdentityMissing` counts 0 and 1 as submitted, and other values, such as the 2 above, as
  // missing.
  check.mockResolvedValue(answer({ auditStatus: 1 }))
  await pages.withdrawal.load()
  expect(pages.withdrawal.state.needKycForWithdraw).toBe(false)
  // `check` asks the server for the state of the identity check. If that request is refused, the last state stays.
  check.mockResolvedValue(new ResponseModel(200, { code: 500, message: 'busy' }))
  await pages.withdrawal.load()
  expect(pages.withdrawal.state.needKycForWithdraw).toBe(false)
})

test('accounts that come late fill an empty form, and leave alone what was typed', async () => {
  const { withdrawal } = pages
  const list = vi.mocked(WalletRepository.listPlayerExchange)
  // Both rounds start without accounts. In the first the field is still empty when they arrive, so
  // 0917 is filled in; in the second, 0999 has been typed and must stay.
  for (const typed of ['', '0999']) {
    withdrawal.resetAndInitData()
    list.mockRejectedValueOnce(new Error('refused'))
    await withdrawal.load()
    const { commonAccountController: account } = withdrawal.state.account
    expect(account.text).toBe('')
    account.text = typed
    await withdrawal.load()
    expect(account.text).toBe(typed || '0917')
  }
})

test('the form waits for exchange rates that it needs for the fee', async () => {
  const { withdrawal, wallet } = pages
  // The month limit has no currency of its own. The expected values below treat it as an amount in
  // the site's currency, so a PHP form needs a rate only if the site uses another one.
  const level = new LevelList({
    monthCashLimit: '100',
    cashFeeList: [new CashfeeList({ currency: 'PHP', cashFee: '10' })],
  })
  vi.mocked(WalletRepository.cashConfigFee).mockImplementation(
    async () =>
      new WalletConfigFee({
        dayCashCount: 5,
        remainingWithdrawalsNumber: 2,
        configVipRewardVO: new ConfigVipRewardVO({ cashFreeType: 1, levelList: [level] }),
      }),
  )
  const shown = () => [withdrawal.isReady, withdrawal.shown.maxAmount]
  const load = async (siteCurrency: string) => {
    session.site = new HallPlatformBean({ currency: siteCurrency })
    withdrawal.resetAndInitData()
    await withdrawal.load()
    return shown()
  }
  // Forgets the rates that were loaded on opening, so that the form has to ask for them again.
  wallet.rates.state.currencyRatioList = []
  const rates = vi.mocked(WalletRepository.getCurrencyRatioList)
  // Keeps the usual answer, since the next line replaces it and it is needed again at the end.
  const answer = rates.getMockImplementation()!
  rates.mockRejectedValue(new Error('refused'))
  // Site and form both use PHP, so nothing has to be converted, and the refused rates do no harm.
  expect(await load('PHP')).toEqual([true, '100'])
  // `fetchCosts` waits for the rates if the quota can't be worked out. Their failure makes the
  // whole load fail, so the form isn't ready.
  expect((await load('USDT'))[0]).toBe(false)
  rates.mockImplementation(answer)
  // 100 USDT at 0.02 come to 5000 PHP, which is also the maximum of GCash.
  expect(await load('USDT')).toEqual([true, '5000'])
})

test('a form stays if its reload fails; if the first load fails, there is an error', async () => {
  const toast = vi.spyOn(KxToastWidget, 'showWarning').mockImplementation(() => {})
  const { fiat, crypto } = pages.withdrawal.state
  const fee = vi.mocked(WalletRepository.cashConfigFee)
  const lost = NetworkErrorType.networkError.toException()
  fee.mockRejectedValueOnce(lost)
  // The costs were loaded on opening, so this failed reload leaves a usable form and no error.
  await pages.getWalletData()
  expect([fiat.cashConfigFailed, pages.withdrawal.isReady, pages.state.isNetworkError]).toEqual([
    false,
    true,
    false,
  ])

  // The crypto form has no earlier data to fall back on. A refusal marks its costs as failed, but
  // it isn't taken for a lost connection.
  fee.mockRejectedValueOnce(new Error('refused'))
  await show(withdraw_crypto)
  expect([crypto.cashConfigFailed, pages.state.isNetworkError]).toEqual([true, false])
  // The same failed load now counts as a network error, because the device reports that it is
  // offline.
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(false)
  fee.mockRejectedValueOnce(lost)
  await pages.withdrawal.load()
  expect([crypto.cashConfigLoading, pages.state.isNetworkError]).toEqual([false, true])
  // Counts over the three failed loads above: only one of them may show a warning.
  expect(toast).toHaveBeenCalledOnce()
  // A load that succeeds clears both errors.
  await pages.getWalletData()
  expect([crypto.cashConfigFailed, pages.state.isNetworkError]).toEqual([false, false])
})

test('network and address stay after a reload, unless the network is no longer offered', async () => {
  await show(withdraw_crypto)
  const { state } = pages.withdrawal
  const offer = async (networks: string) => {
    // Offers a copy of the second USDT row with other networks, so the shared table stays as it is
    // for other tests.
    vi.mocked(WalletRepository.getCashConfigFiat).mockResolvedValueOnce([
      Object.assign(new SubFiatTypeBean({ ...methods.USDT![1], networks })),
    ])
    await pages.withdrawal.load()
    return [state.crypto.network, state.cryptoAddressController.text]
  }
  state.crypto.network = 'TRX'
  state.cryptoAddressController.text = 'Tmine'
  state.crypto.amountController.text = '12'
  // TRX moves from first to last place in the list, yet the player's choice and his own address
  // stay.
  expect(await offer('BSC,ETH,TRX')).toEqual(['TRX', 'Tmine'])
  vi.mocked(WalletRepository.getCashConfigFiat).mockRejectedValueOnce(new Error('refused'))
  await pages.withdrawal.load()
  expect([state.crypto.network, state.cryptoAddressController.text]).toEqual(['TRX', 'Tmine'])

  // TRX is gone. The address belonged to it, so both are cleared, and no other network is chosen
  // for the player.
  expect(await offer('BSC,ETH')).toEqual(['', ''])
  state.cryptoAddressController.text = '0xabc'
  // An address alone isn't enough, even one that is saved for ETH: the player has to choose the
  // network himself.
  expect(pages.withdrawal.isReady).toBe(false)
  // The last saved address is on a network that is no longer offered, so the one before it is filled in.
  pages.withdrawal.resetAndInitData()
  expect(await offer('BSC,TRX')).toEqual(['TRX', 'Tabc'])
})

test('a reload keeps the chosen method; if it is no longer offered, its account is cleared', async () => {
  const { state } = pages.withdrawal
  const offer = async (offered: SubFiatTypeBean[]) => {
    vi.mocked(WalletRepository.getCashConfigFiat).mockResolvedValueOnce(offered)
    await pages.withdrawal.load()
    return [state.fiat.method?.type, state.account.commonAccountController.text, pages.withdrawal.isReady]
  }
  const [gcash, bank, maya] = methods.PHP!
  select(2)
  state.account.commonAccountController.text = '0999'
  // Maya moves from the third to the second place, so the method must be found again by what it
  // is, not by its position.
  expect(await offer([bank!, maya!, gcash!])).toEqual(['Maya', '0999', true])
  // Without Maya no method is chosen, although GCash would be possible: the player shouldn't pay
  // out through a method that he didn't pick.
  expect(await offer([gcash!, bank!])).toEqual([undefined, '', false])
})

test('without the list of banks, nothing can be sent to a bank', async () => {
  const { withdrawal } = pages
  const ask = vi.mocked(WalletRepository.postListExchangeBank)
  // Refuses the list for EUR and then again for PHP, so that no bank list is at hand when the PHP
  // form is shown.
  ask.mockRejectedValueOnce(new Error('refused'))
  pages.selectCurrency(new WalletInfoBean({ currency: 'EUR' }))
  await settled()
  ask.mockRejectedValueOnce(new Error('refused'))
  pages.selectCurrency(new WalletInfoBean({ currency: 'PHP' }))
  await settled()
  // GCash doesn't need the list of banks, so its failure blocks only the BANK method.
  expect(withdrawal.isReady).toBe(true)
  select(1)
  expect(withdrawal.isReady).toBe(false)

  ask.mockResolvedValue(['BDO', 'BPI'].map((name) => new WithdrawBankBean({ bankTitle: name, name })))
  await withdrawal.load()
  withdrawal.shown.amountController.text = '700'
  // 700 lies between BANK's minimum of 500 and the balance. With the list loaded, the bank of the
  // saved account (BPI) is found in it and goes into the order.
  expect([withdrawal.isReady, orderOf(withdrawal)?.originBank]).toEqual([true, 'BPI'])
})

test('another player sees no data of the previous one', async () => {
  pages.withdrawal.state.fiat.amountController.text = '700'
  resetPlayer()
  // Lets Vue run the watchers that react to the change of player.
  await nextTick()
  expect(pages.state.isOpen).toBe(false)
  // `null` means that nothing has been loaded for this player, while an empty list would mean that
  // he has no accounts.
  expect(pages.withdrawal.state.playerExchangeList).toBeNull()
  expect(pages.withdrawal.state.account.commonAccountController.text).toBe('')
  expect(pages.withdrawal.state.fiat).toMatchObject({ cashConfigList: [], amountController: { text: '' } })
})
