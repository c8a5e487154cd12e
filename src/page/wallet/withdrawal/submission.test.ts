/*
 * Submits withdrawal forms against a mocked repository and checks which orders go out and what the
 * player is told. Before each test, the fiat page is opened with an amount of 700 and with answers
 * that let the order through without a code. A test then replaces one answer, or acts while the
 * submission is still waiting for its checks, and compares sent() with told(). The recurring rule
 * is that an order goes out only if what the player saw still holds after the checks. Two tests
 * near the start and the one about reopening the dialog call the verification functions directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AcccountInfo, CurrencyRatioBean, WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import {
  CashExchangeLIst,
  CashfeeList,
  CheckExchangeBefore,
  ConfigVipRewardVO,
  ExchangeOrder,
  ExchangeVOList,
  LevelList,
  SubFiatTypeBean,
  WalletConfigFee,
  WalletExchangeBean,
} from '@/api/wallet/withdraw_bean'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { writeJson } from '@/kernel/json'
import { type Layer, navigator } from '@/kernel/navigator'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import {
  VerifyCodeDialog,
  type VerifyCodeDialogProps,
} from '@/page/account/account_verify/verify_code_dialog'
import { secretsStore } from '@/platform/secrets'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { CurrentPageEnum } from '../current_page'
import type { WalletPages } from '../wallet_pages'
import { type Conversion, transferOf } from './exchange/conversion'
import { closeWallet, methods, openWallet, settled } from './test_wallet'
import { askCode, getNeedVerify, getVerifyType } from './verification'

// Vitest moves this call above the imports, so the replacement is in place before the wallet code
// loads. A question put through askToConfirm is answered with no at once, and no test waits for
// it.
vi.mock('@/common/dialogs/is_sure', () => ({ askToConfirm: async () => false }))

/**
 * Replaced before each test. The helpers below read it when they are called, so they must not keep
 * a wallet from an earlier test.
 */
let pages: WalletPages
/**
 * Sets only the demands that a test names; asked({}) demands nothing.
 */
const asked = (about: Partial<CheckExchangeBefore>) => new CheckExchangeBefore(about)
/**
 * Returns the orders as plain objects, in the order of sending, including those that the server
 * refused. Parsing turns amounts into ordinary numbers, so a test of long decimals has to look at
 * the written JSON instead.
 */
const sent = () =>
  vi.mocked(WalletRepository.exchange).mock.calls.map(([order]) => JSON.parse(writeJson(order)))
/**
 * Collects the messages by kind, not by time: errors, prompts, warnings, and last the texts that
 * the form itself holds in state.dearer. An empty list therefore means that the player has read
 * nothing in any of these places.
 */
const told = () => [
  ...(['showError', 'showPrompt', 'showWarning'] as const).flatMap((kind) =>
    vi.mocked(KxToastWidget[kind]).mock.calls.map(([text]) => text),
  ),
  ...pages.withdrawal.state.dearer,
]
/**
 * Returns the promise without waiting, so that a test can change something while the checks are
 * running.
 */
const submit = () => pages.withdrawal.submission.submit()

beforeEach(async () => {
  pages = await openWallet(CurrentPageEnum.withdraw_fiat)
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
  vi.spyOn(KxToastWidget, 'showPrompt').mockReturnValue()
  vi.spyOn(KxToastWidget, 'showWarning').mockReturnValue()
  vi.spyOn(secretsStore, 'set').mockResolvedValue()
  vi.spyOn(navigator, 'page', 'get').mockReturnValue({ name: '/wallet' } as Layer)
  // A dialog opened through the navigator never closes by itself. Tests that need an answer
  // replace VerifyCodeDialog.show.
  vi.spyOn(navigator, 'dialog').mockReturnValue(new Promise(() => {}) as never)
  vi.spyOn(WalletRepository, 'checkExchangeBefore').mockResolvedValue(asked({}))
  vi.spyOn(WalletRepository, 'exchange').mockResolvedValue(new WalletExchangeBean({ currency: 'PHP' }))
  // 700 lies within the limits of the opened form. A test further down raises the minimum to 1000
  // to make the same amount invalid.
  pages.withdrawal.shown.amountController.text = '700'
})
afterEach(closeWallet)

// The last column is the way of verification, or null if no code is asked for. Verified contacts
// win over the one that the server named; only without any does the answer become a request to
// bind one. The last two rows differ only in the account, so the final null comes from
// getVerifyType and not from getNeedVerify.
test.each<[string, Partial<CheckExchangeBefore>, Partial<AcccountInfo>, string | null]>([
  ['nothing is asked', {}, { verifyEmail: 1 }, null],
  [
    'a verified address goes before the number that was named',
    { phoneCode: true },
    { verifyEmail: 1 },
    'email',
  ],
  ['a verified number serves for an address', { emailCode: true }, { verifyMobile: 1 }, 'mobile'],
  ['without a contact the named one is bound', { bindPhone: true }, {}, 'unBindMobile'],
  ['an address first', { bindPhone: true, bindEmail: true }, {}, 'unBindEmail'],
  ['another account than last time', { withdrawalVerify: true }, { verifyEmail: 1 }, 'email'],
  ['nobody to ask', { withdrawalVerify: true }, {}, null],
])('%s', (_, about, account, type) => {
  // The order goes to 0918 and the last one went to 0917, so withdrawalVerify takes effect.
  const order = new ExchangeOrder({ withdrawAccount: '0918' })
  const needs = getNeedVerify(asked(about), order, new ExchangeVOList({ account: '0917' }))
  expect(needs ? getVerifyType(asked(about), new AcccountInfo(account)) : null).toBe(type)
  // Without a saved account there is nothing to compare with, and withdrawalVerify alone asks for
  // no code.
  expect(getNeedVerify(asked({ withdrawalVerify: true }), order)).toBe(false)
})

// Both orders have ES as their account and the same type, so comparing withdrawAccount alone would
// call ES79 known. Only ifscCode tells the two apart.
test('where the account is no more than a country, the number tells whether it is new', () => {
  const saved = new ExchangeVOList({ account: 'ES', ifscCode: 'ES91', accountType: 'PERSONAL' })
  const needs = (ifscCode: string) => {
    const order = new ExchangeOrder({ withdrawAccount: 'ES', ifscCode, accountType: 'PERSONAL' })
    return getNeedVerify(asked({ withdrawalVerify: true }), order, saved)
  }
  expect([needs('ES91'), needs('ES79')]).toEqual([false, true])
})

test('a crypto order keeps all decimals, and after an exchange it names the source amount', async () => {
  pages.state.currentPage = CurrentPageEnum.withdraw_crypto
  await settled()
  const { state, shown } = pages.withdrawal
  state.cryptoAddressController.text = `0x${'ab'.repeat(20)}`
  // Raises the limit for a single withdrawal above the amount typed next, which would otherwise
  // risk being stopped as too high.
  shown.method!.singleLimitMoneyMax = '9999999999'
  shown.amountController.text = '1234567890.12345678'
  await submit()
  // Looks at the written text, because an amount with 18 digits doesn't survive being parsed into
  // an ordinary number. The empty source and code belong to an order for which no code was
  // requested.
  const [[order]] = vi.mocked(WalletRepository.exchange).mock.calls as [[object]]
  expect(writeJson(order)).toMatch(
    /"currency":"USDT","amount":1234567890.12345678,.*"network":"ETH","source":"","code":""}$/,
  )

  pages.state.currentPage = CurrentPageEnum.withdraw_fiat
  await settled()
  // After an exchange, the order pays out coins, but the server also needs to know what they came
  // from: amount is 20 USDT, while baseExchangeAmount takes the 1000.5 pesos of money_left.
  state.transfer = {
    coin_left: 'PHP',
    money_left: '1000.5',
    coin_right: 'USDT',
    money_right: '20',
    fees: { fee: '0', feeRatio: '0' },
    selectedCurrencyExchangeType: 1,
    balanceAfterExchange: '20',
  }
  await settled()
  state.cryptoAddressController.text = `0x${'ab'.repeat(20)}`
  // Reads shown again instead of using the variable from above, since the form on display may be
  // another one after the exchange.
  pages.withdrawal.shown.amountController.text = '20'
  await submit()
  // Index 1, because the crypto order from the first half is still in the list of calls.
  expect(sent()[1]).toMatchObject({ amount: 20, baseExchangeAmount: '1000.5', baseExchangeCurrency: 'PHP' })
})

test('without the identity check, no code is requested and nothing is sent', async () => {
  pages.selectCurrency(new WalletInfoBean({ currency: 'EUR' }))
  await settled()
  const { state, shown } = pages.withdrawal
  // Even with this flag off, submitting has to ask checkKYC for the currency.
  state.needKycForWithdraw = false
  for (const field of ['beneficiaryCountryCode', 'recipientName', 'bankType', 'iban'] as const)
    state.account[`${field}Controller`].text = 'DE'
  shown.amountController.text = '50'
  const check = vi.spyOn(WalletRepository, 'checkKYC').mockResolvedValue(false)
  const form = vi.spyOn(navigator, 'to').mockResolvedValue(undefined as never)
  // A code would be due for this order, so the count of 0 dialogs below shows that the failed
  // identity check ends the submission before that step.
  vi.mocked(WalletRepository.checkExchangeBefore).mockResolvedValue(asked({ emailCode: true }))
  await submit()
  expect(check).toHaveBeenCalledWith('EUR')
  expect([form.mock.calls.length, vi.mocked(navigator.dialog).mock.calls.length, sent()]).toEqual([1, 0, []])
  expect(told()).toEqual(['wallet_kyc_required'])
})

/** How many withdrawals were made on another phone. Only the first one is free, each further one costs 9. */
let used = 0
/**
 * Reads used at the time of the call. With cashFreeType 2 and one free withdrawal per day, 1 > 0
 * makes the first one free, while at used = 1 the comparison 1 > 1 fails and the fixed fee of 9 is
 * due.
 */
const feeConfig = () =>
  new WalletConfigFee({
    ...{ dayCashCount: 5, datWithdrawCount: 1, remainingWithdrawalsNumber: 2, alreadyWithdrawCount: used },
    configVipRewardVO: new ConfigVipRewardVO({
      cashFreeType: 2,
      levelList: [
        new LevelList({
          dayCashTimes: 1,
          cashFeeList: [new CashfeeList({ cashFee: '9', cashFeeRatio: '0' })],
        }),
      ],
    }),
  })

// Each act happens after submitting and before the checks have ended. The last one changes nothing
// on this phone, only what the server will answer.
test.each([
  ['changes the amount', () => (pages.withdrawal.shown.amountController.text = '7000'), 'order_changed'],
  ['looks at the records', () => (pages.state.currentPage = CurrentPageEnum.record), 'order_left'],
  ['goes back', () => pages.close(), 'order_left'],
  ['pays elsewhere, and a fee is due', () => (used = 1), 'order_fee_changed'],
])('a player who %s during the checks reads that nothing was sent', async (_, act, text) => {
  // The variable outlives a test, and the last row sets it to 1.
  used = 0
  // Builds the configuration one step after the request and not during it, so that an act directly
  // after submit() still gets into the answer.
  const answer = () => Promise.resolve().then(feeConfig)
  vi.mocked(WalletRepository.cashConfigFee).mockImplementation(answer)
  // Loads the form while the withdrawal is free, which gives the player a fee of 0 to compare with
  // the later 9.
  await pages.withdrawal.load()
  // Not awaited yet: act() has to run while the submission is waiting.
  const order = submit()
  act()
  await order
  expect([sent(), told()]).toEqual([[], [text]])
})

/**
 * Changes the exchange fee to USDT in percent for later loads; terms that are already loaded stay
 * as they are. A currency without methods gets an empty list.
 */
const offering = (feeRatio: string) =>
  vi.mocked(WalletRepository.getCashConfigFiat).mockImplementation(async (code) =>
    (methods[code] ?? []).map(
      (one) =>
        new SubFiatTypeBean({
          ...one,
          cashExchangeLIst: [new CashExchangeLIst({ exchangeCurrency: 'USDT', fee: '0', feeRatio })],
        }),
    ),
  )

/**
 * Sets how many USDT a peso is worth, for the next time that the rates are loaded.
 */
const pesosAt = (value: string) =>
  vi
    .mocked(WalletRepository.getCurrencyRatioList)
    .mockResolvedValue([
      new CurrencyRatioBean({ currency: 'USDT', value: '1' }),
      new CurrencyRatioBean({ currency: 'PHP', value }),
    ])

/** Opens the crypto form after an exchange of 2,000 pesos. */
async function exchange() {
  // The same 1% as in the conversion below, so that the terms agree until a test changes them.
  offering('1')
  const { state } = pages.withdrawal
  // Looks up the rates at each call, so the conversion follows rates that are loaded later.
  const exchange: Conversion['exchange'] = (...of) => pages.wallet.rates.exchange(...of)
  const conversion = { from: 'PHP', to: 'USDT', fee: '0', feeRatio: '1', exchange }
  pages.withdrawal.resetAndInitData()
  state.transfer = transferOf('2000', 1, conversion, () => '0')
  await settled()
  state.crypto.network = 'ETH'
  state.cryptoAddressController.text = `0x${'ab'.repeat(20)}`
  // Returns the crypto form, whose amount and maximum the tests use.
  return state.crypto
}

// Each change reaches only the server's answers, after the form has been filled in. The form
// learns of it while submitting.
test.each([
  [
    'a bonus that another phone has locked',
    'order_bonus_locked',
    () =>
      vi
        .mocked(WalletRepository.getWalletInfo)
        .mockResolvedValue([
          new WalletInfoBean({ currency: 'PHP', type: 2, wallet: '20000', lockWallet: '1600' }),
        ]),
  ],
  ['a dearer exchange', 'order_gets_less', () => offering('10')],
  ['a rate that has fallen', 'order_gets_less', () => pesosAt('0.01')],
])('%s stops the order once, so that the player reads about it first', async (_, text, change) => {
  const { amountController } = await exchange()
  // 15 remains affordable after the changes, as the second attempt must go through: at 0.01, 2000
  // pesos make 20 USDT, and 20 / 1.01 is still about 19.8.
  amountController.text = '15'
  change()
  await submit()
  expect([sent(), told()]).toEqual([[], [text]])
  // Nothing has changed since the warning, so submitting again counts as consent, and exactly one
  // order goes out.
  await submit()
  expect(sent()).toMatchObject([{ amount: 15, baseExchangeAmount: '2000' }])
})

test('small rate changes stop no exchange, and the maximum follows them', async () => {
  const coins = await exchange()
  // Typing the maximum leaves no margin, so even a tiny fall of the rate makes the amount too high
  // unless it is lowered along with the maximum.
  coins.amountController.text = coins.maximumValue
  pesosAt('0.01999')
  await submit()
  // 2000 × 0.01999 = 39.98, and 39.98 / 1.01 = 39.584158415…, which is 39.58415842 at 8 decimals.
  expect([sent(), told()]).toMatchObject([[{ amount: 39.58415842, baseExchangeAmount: '2000' }], []])
})

// The form was filled in under the old minimum. The new one of 1000 arrives with the reload during
// submission, and the 700 is then marked as wrong in its field.
test('an amount outside the newest limits is not sent', async () => {
  const dearer = methods.PHP!.map((one) => new SubFiatTypeBean({ ...one, singleLimitMoneyMin: '1000' }))
  vi.mocked(WalletRepository.getCashConfigFiat).mockResolvedValue(dearer)
  await submit()
  expect([sent(), pages.withdrawal.shown.amountController.error]).toEqual([[], true])
})

test('if a bonus is locked while the player types the code, he is warned, and nothing is sent', async () => {
  vi.mocked(WalletRepository.accountInfo).mockResolvedValue(new AcccountInfo({ verifyEmail: 1 }))
  vi.mocked(WalletRepository.checkExchangeBefore).mockResolvedValue(asked({ emailCode: true }))
  // Locks the bonus while the dialog is open, both in the server's answer and in the list that the
  // wallet already holds. The checks before the dialog can't have seen it, so they have to be
  // repeated after the code.
  const dialog = vi.spyOn(VerifyCodeDialog, 'show').mockImplementation(() => {
    const wallet = new WalletInfoBean({ currency: 'PHP', type: 2, wallet: '20000', lockWallet: '6000' })
    vi.mocked(WalletRepository.getWalletInfo).mockResolvedValue([wallet])
    pages.wallet.state.walletList = [wallet]
    return Promise.resolve({ source: 'email', code: '123456' }) as never
  })
  await submit()
  expect([dialog.mock.calls.length, sent(), told()]).toEqual([1, [], ['order_bonus_locked']])
})

// Each call gets a new object with isSent false, so the knowledge that a code is under way must
// outlast a single dialog. Sending sets it, which turns autoStart off for the second dialog;
// confirming uses the code up, so the third starts with a new one.
test('reopening the dialog sends no new code until the last one has been used', async () => {
  const account = new AcccountInfo({ verifyEmail: 1, email: 'mara@mail.com' })
  vi.spyOn(WalletRepository, 'sendWithdrawEmail').mockResolvedValue()
  const opened: VerifyCodeDialogProps[] = []
  vi.spyOn(VerifyCodeDialog, 'show').mockImplementation((about) => {
    opened.push(about)
    return Object.assign(Promise.resolve(), { layer: { close() {} } }) as never
  })
  const contact = { type: 'email', account: 'mara@mail.com', mobileArea: '' } as const
  const open = () => askCode('email', account, { isSent: false })
  await open()
  await opened[0]!.onSend(contact)
  await open()
  await opened[1]!.onConfirm(contact, '123456')
  await open()
  expect(opened.map(({ autoStart }) => autoStart)).toEqual([true, false, true])
})

test('a player who has gone to another page is asked for no code', async () => {
  const dialog = vi.spyOn(VerifyCodeDialog, 'show')
  vi.mocked(WalletRepository.accountInfo).mockResolvedValue(new AcccountInfo({ verifyEmail: 1 }))
  // Leaves the page during the request, so the submission begins normally and has to notice the
  // change before it opens the dialog.
  vi.mocked(WalletRepository.checkExchangeBefore).mockImplementationOnce(async () => {
    vi.spyOn(navigator, 'place', 'get').mockReturnValue({ name: '/chat' } as Layer)
    return asked({ emailCode: true })
  })
  await submit()
  expect([dialog.mock.calls.length, sent(), told()]).toEqual([0, [], ['order_left']])
})

test('nothing is sent if the chosen network closes during the checks', async () => {
  pages.state.currentPage = CurrentPageEnum.withdraw_crypto
  await settled()
  const { state, shown } = pages.withdrawal
  state.cryptoAddressController.text = `0x${'ab'.repeat(20)}`
  shown.amountController.text = '20'
  // The form keeps the network it was filled in with, while the next load offers only TRX. The
  // copies leave the list on display untouched.
  const open = shown.cashConfigList.map((one) => new SubFiatTypeBean({ ...one, networks: 'TRX' }))
  vi.mocked(WalletRepository.getCashConfigFiat).mockResolvedValue(open)
  await submit()
  expect([sent(), told()]).toEqual([[], ['order_changed']])
})

// The order must keep the account it had when the player submitted it. Without a saved account,
// orderOf would put an empty ExchangeVOList into historyAccount. The reload also must not count as
// a change by the player.
test('saved accounts that reload during the checks change no order', async () => {
  vi.mocked(WalletRepository.checkExchangeBefore).mockImplementationOnce(async () => {
    pages.withdrawal.state.playerExchangeList = []
    return asked({})
  })
  await submit()
  expect(sent()).toMatchObject([
    { amount: 700, withdrawAccount: '0917', historyAccount: { account: '0917' } },
  ])
})

test('after a change of player, no code is requested and nothing is sent', async () => {
  vi.mocked(WalletRepository.accountInfo).mockResolvedValue(new AcccountInfo({ verifyEmail: 1 }))
  const dialog = vi.spyOn(VerifyCodeDialog, 'show')
  // With a code demanded, the submission has to stop before the dialog; without one, it has to
  // stop before sending.
  for (const emailCode of [true, false]) {
    const { user } = session
    vi.mocked(WalletRepository.checkExchangeBefore).mockImplementationOnce(async () => {
      session.user = new UserModel({ token: 'other' })
      return asked({ emailCode })
    })
    await submit()
    // Brings the first player back, so that the second round starts under the same conditions.
    session.user = user
  }
  // Unlike someone who leaves the page, the new player gets no message about an order that isn't
  // his.
  expect([dialog.mock.calls.length, sent(), told()]).toEqual([0, [], []])
})

// Without a code there is nothing to correct, so the refusal is shown as it is and the order isn't
// sent again.
test('"wrong code" is an ordinary refusal if no code was requested', async () => {
  vi.mocked(WalletRepository.exchange).mockRejectedValue(new NotSuccessException(10010010, 'Wrong code'))
  await submit()
  expect([sent().length, told()]).toEqual([1, ['Wrong code']])
})

test('after a wrong code, the player can correct it, and no new one is sent', async () => {
  const account = new AcccountInfo({ verifyEmail: 1, email: 'mara@mail.com' })
  vi.mocked(WalletRepository.accountInfo).mockResolvedValue(account)
  vi.mocked(WalletRepository.checkExchangeBefore).mockResolvedValue(asked({ emailCode: true }))
  // Fails once; the second attempt falls back to the successful answer set before each test.
  vi.mocked(WalletRepository.exchange).mockRejectedValueOnce(new NotSuccessException(10010010, 'Wrong code'))
  const opened: Partial<VerifyCodeDialogProps>[] = []
  vi.spyOn(VerifyCodeDialog, 'show').mockImplementation((about) => {
    opened.push(about)
    // The first dialog returns 111111 and the second 222222, which shows below that the retry uses
    // the newly typed code.
    return Promise.resolve({ source: 'email', code: String(opened.length).repeat(6) }) as never
  })
  await submit()
  expect(opened).toMatchObject([{ autoStart: true }, { autoStart: false, isSent: true }])
  expect(sent()).toMatchObject([{ code: '111111', source: 'email' }, { code: '222222' }])
  expect(told()).toEqual(['Wrong code'])
})

// The check beforehand demands nothing, so the demand for a code comes only with the refusal. The
// player isn't shown that refusal: he gets the dialog, and the same order follows with the code.
test('an order that is refused without a code is sent again with one', async () => {
  const account = new AcccountInfo({ verifyMobile: 1, mobile: '9175551234' })
  vi.mocked(WalletRepository.accountInfo).mockResolvedValue(account)
  vi.mocked(WalletRepository.exchange).mockRejectedValueOnce(new NotSuccessException(10010011, 'Code wanted'))
  vi.spyOn(VerifyCodeDialog, 'show').mockResolvedValue({ source: 'mobile', code: '123456' } as never)
  await submit()
  expect(sent()).toMatchObject([{ code: '' }, { code: '123456', source: 'mobile' }])
  expect(told()).toEqual([])
})

test.each([
  ['a refusal says why', new NotSuccessException(500, 'Insufficient balance'), 'Insufficient balance'],
  ['a lost answer is looked for', NetworkErrorType.networkError.toException(), 'order_checking'],
])('%s, and the form keeps its entries and reloads the limits', async (_, failure, text) => {
  vi.mocked(WalletRepository.exchange).mockRejectedValue(failure)
  // The records can't be loaded either, so a lost answer stays unexplained, and the player reads
  // that the order is being checked, not that it has failed.
  vi.mocked(WalletRepository.withdrawals).mockRejectedValue(new NotSuccessException(500, 'No records'))
  // Forgets the loads from opening the wallet but keeps the mocked answer, so the count below
  // covers the submission alone.
  const terms = vi.mocked(WalletRepository.getCashConfigFiat).mockClear()
  await submit()
  // The limits were loaded before the order was sent, and again after it had failed.
  expect(terms).toHaveBeenCalledTimes(2)
  expect([told(), pages.withdrawal.shown.amountController.text]).toEqual([[text], '700'])
})
