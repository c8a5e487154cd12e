/*
 * Sends the wallet's calls to a test operator and checks both the request that goes out and the
 * answer that comes back. A table covers calls that need one request each; three longer tests then
 * follow money out of or into the PHP wallet. They share one login and the log `sent`, whose last
 * entry is the latest request. The withdrawal test expects fixed balances, so a test placed before
 * it must not move PHP, while the deposit and tip tests compare with a balance they read
 * themselves.
 */
import { beforeAll, expect, test } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { callApi } from '@/network/call_api'
import { Method } from '@/network/http_client'
import { useOperator } from '@/network/test_operator'
import { settings } from '@/platform/settings'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { RechargeOrder } from './deposit_bean'
import { WalletRepository as Wallet } from './wallet_repository'
import { ExchangeOrder, ExchangeVOList } from './withdraw_bean'

const sent = useOperator()

beforeAll(async () => {
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
})

const range = { beginTime: '2026-01-01 00:00:00', endTime: '2099-01-31 23:59:59' }
const tip = {
  currency: 'PHP',
  isPublic: true,
  money: '50',
  playerId: '1',
  receivePlayerUsername: 'KuyaBenjo',
}
/**
 * The body follows the key order of `tipFields`, not that of `tip`. Room 999999 is filled in
 * because `tip` names none, and `emailCode` is absent because JSON leaves out undefined values.
 */
const tipBody =
  '"isPublic":true,"money":"50","playerId":"1","receivePlayerUsername":"KuyaBenjo","roomId":999999}'

// Bodies are compared as text, so the order of keys counts and unset filters must be missing:
// `deposits(1, 0)` sends just `current` and `size`, since `status || undefined` drops the 0. The
// answer lists only the fields to check.
test.each<[path: string, body: string, call: () => Promise<unknown>, answer: unknown]>([
  ['player/getWalletInfo', '', Wallet.getWalletInfo, [{ currency: 'PHP', type: 2, lockWallet: '500' }]],
  ['player/getRwInfo', '', Wallet.accountInfo, { username: 'LuckyMara', verifyEmail: 1 }],
  [
    'currencyRatio/list',
    '{"size":10,"gameType":"1"}',
    Wallet.getCurrencyRatioList,
    [{ currency: 'PHP', value: '0.0172' }],
  ],
  ['pay/payCheck', '{"type":"1,7"}', () => Wallet.checkIsBlack(true), true],
  ['rechargeConfig/PHP/list', '', () => Wallet.getRechargeConfig('PHP'), [{ name: 'GCash', hotFlag: 1 }]],
  ['rechargeConfig/USDT/networks', '', () => Wallet.getRechargeCryptoConfig('USDT'), [{ network: 'TRX' }]],
  [
    'pay/listRechargeBank',
    '{"payConfigId":1003}',
    () => Wallet.getListRechargeBank(1003),
    { typeList: ['bankName', 'name', 'accountNo'] },
  ],
  ['pay/listPlayerDeposit', '{"payConfigId":1003}', () => Wallet.getListPlayerDeposit(1003), { phone: null }],
  [
    'pay/recharge',
    '{"payConfigId":1260,"currency":"USDT","rechargeType":1,"network":"TRX"}',
    () =>
      Wallet.recharge(
        new RechargeOrder({
          payConfigId: 1260,
          currency: 'USDT',
          rechargeType: 1,
          network: 'TRX',
          taskPushId: '',
        }),
      ),
    { payUrl: expect.stringMatching(/^T\w{33}$/), minRecharge: '5' },
  ],
  [
    'esdata/coinsMosaic/list',
    '{"current":1,"size":20,"currency":"USD"}',
    () => Wallet.getCoinsMosaicList(0, '', 'USD'),
    [{ mosaicStatus: 'Ongoing', needPlayAmount: '75' }],
  ],
  ['cashConfig/PHP/list', '', () => Wallet.getCashConfigFiat('PHP'), [{ type: 'GCash', currency: 'PHP' }]],
  [
    'cashConfig/fee',
    '{"currency":"USD","network":null}',
    () => Wallet.cashConfigFee('USD'),
    { exchangeNeedWater: '33.5', configVipRewardVO: { levelList: [{ dayCashTimes: 3 }] } },
  ],
  ['cashConfig/getAdjustDetail', '', Wallet.getAdjustDetail, { fiatEndTime: null }],
  [
    'pay/listPlayerExchange',
    '{"currency":"PHP","type":2}',
    () => Wallet.listPlayerExchange('PHP', 2),
    [{ exchangeVOList: [{ account: '001284417702', type: 'BANK' }] }],
  ],
  [
    'pay/listExchangeBank',
    '{"currency":"PHP"}',
    () => Wallet.postListExchangeBank('PHP'),
    [{ bankTitle: 'BDO Unibank' }],
  ],
  [
    'pay/checkExchangeBefore',
    '{"type":"2"}',
    () => Wallet.checkExchangeBefore('2'),
    { bindEmail: false, withdrawalVerify: true },
  ],
  [
    'pay/createRechargeUserKyc',
    '{"currency":"EUR","email":"demo@kelvo.test"}',
    () => Wallet.kycBank('EUR', 'demo@kelvo.test', undefined, 0, 0),
    'ACTIVE',
  ],
  ['pay/listDeposits', '{"current":1,"size":20}', () => Wallet.deposits(1, 0), { pages: 3 }],
  [
    'pay/listDeposits',
    `{"current":2,"size":2,"createTime1":"${range.beginTime}","createTime2":"${range.endTime}","paymentStatus":3}`,
    () => Wallet.deposits(2, 3, { ...range, size: 2 }),
    { current: 2, records: [{ paymentStatus: 3 }, {}] },
  ],
  [
    'pay/listWithdrawals',
    '{"current":1,"size":20,"auditStatus":2}',
    () => Wallet.withdrawals(1, 2),
    { records: expect.arrayContaining([expect.objectContaining({ auditStatus: 2 })]) },
  ],
  [
    'coins/selectPlayerCoinsById',
    `{"current":1,"size":20,"beginTime":"${range.beginTime}","op":[10038]}`,
    () => Wallet.tips(1, 1, false, { beginTime: range.beginTime }),
    { records: expect.arrayContaining([expect.objectContaining({ op: 20076 })]) },
  ],
  ['chatChannel/tip-config', '{}', Wallet.tipMaxMin, { status: true }],
  ['chatChannel/tipCheck', `{"currency":"PHP",${tipBody}`, () => Wallet.sendTipCheck(tip), undefined],
])('%s %s', async (path, body, call, answer) => {
  const result = await call()
  const { call: asked, body: posted } = sent.at(-1)!
  // Strips the HTTP method and the common prefix, so "POST /api/web/pay/recharge" becomes
  // "pay/recharge". A wrong method would therefore go unnoticed here.
  expect([asked.replace(/^\w+ \/api\/web\//, ''), posted]).toEqual([path, body])
  // `toMatchObject` wants arrays of equal length, so a longer list is cut to the expected rows.
  // Nested lists are not cut: the two `records` expected for page 2 must be exactly two.
  const first = Array.isArray(answer) && Array.isArray(result) ? result.slice(0, answer.length) : result
  if (typeof answer === 'object') expect(first).toMatchObject(answer as object)
  else expect(first).toEqual(answer)
})

/**
 * The amount stays a text, so callers compare its exact spelling. A currency without an account
 * makes this throw.
 */
const balanceOf = async (code: string) =>
  (await Wallet.getWalletInfo()).find(({ currency }) => currency === code)!.wallet
const codeFor = async (account: string) =>
  (await callApi('/operator/codes', { method: Method.get, queryParameters: { account } })) as string

test('a withdrawal leaves the wallet once its code is right', async () => {
  const [method] = (await Wallet.getCashConfigFiat('PHP')).filter(({ type }) => type === 'BANK')
  const order = {
    payConfigId: method!.id,
    currency: 'PHP',
    amount: 500.25,
    withdrawAccount: '1',
    type: 'BANK',
    historyAccount: new ExchangeVOList({ account: '001284417702' }),
    source: '',
    code: '',
  }
  expect(await balanceOf('PHP')).toBe('18450.75')
  await expect(Wallet.exchange(new ExchangeOrder(order))).rejects.toMatchObject({ code: 10010009 })
  // Empty `source` and `code` are still sent, since only undefined fields drop out. Fields missing
  // from `historyAccount` go out as null, as its `currency` shows.
  expect(sent.at(-1)!.body).toMatch(
    /^{"payConfigId":\d+,"currency":"PHP","amount":500.25,"withdrawAccount":"1","type":"BANK","historyAccount":{"currency":null,.*},"source":"","code":""}$/,
  )

  // The code has to be requested before `codeFor` can fetch it, and the order then repeats the
  // refused one with `source` and `code` filled in.
  await Wallet.sendWithdrawEmail('demo@kelvo.test')
  const verified = { ...order, source: 'email', code: await codeFor('demo@kelvo.test') }
  const taken = await Wallet.exchange(new ExchangeOrder(verified))
  expect(taken).toMatchObject({ auditStatus: 1, withdrawMoney: '500.25', bankName: 'Bank transfer' })
  // 18450.75 - 500.25 = 17950.5, so the refused first order took nothing.
  expect(await balanceOf('PHP')).toBe('17950.5')
  // Filter 1 matches the `auditStatus` 1 of the accepted order, which must come first in the list.
  const [newest] = (await Wallet.withdrawals(1, 1)).records!
  expect(newest!.withdrawOrderNumber).toBe(taken.withdrawOrderNumber)
})

test('a deposit arrives when the cashier has been paid', async () => {
  const order = { payConfigId: 1000, currency: 'PHP', rechargeType: 1, amount: 300 }
  const before = await balanceOf('PHP')
  const { payUrl } = (await Wallet.recharge(new RechargeOrder(order)))!
  // Ordering alone must not change the balance; it only yields the address of the cashier.
  expect(await balanceOf('PHP')).toBe(before)
  // Pays twice on purpose: the sum below allows 300 once, not 600. Only the path of `payUrl` is
  // used, on the configured server.
  for (let i = 0; i < 2; i++)
    await fetch(`${settings.server}${new URL(payUrl!).pathname}`, {
      method: 'POST',
      body: new URLSearchParams({ paid: '1' }),
    })
  expect(await balanceOf('PHP')).toBe(String(Number(before) + 300))
})

test('a tip sends the code from a text message or an e-mail under the same name', async () => {
  await Wallet.sendPhoneCode('9171234567', '63', 'PH')
  const codes = { emailCode: 'mail', smsCode: 'sms' }
  // With both codes given, `smsCode` wins and travels as `emailCode`. Room 7 replaces the default
  // room.
  await expect(Wallet.sendTip({ ...tip, roomId: 7 }, codes)).rejects.toMatchObject({ code: 10010010 })
  expect(sent.at(-1)!.body).toMatch(/^{"currency":"PHP","emailCode":"sms","isPublic":true,.*"roomId":7}$/)
  // Read after the refused tip, so the difference of 50 belongs to the second one alone.
  const before = await balanceOf('PHP')
  await Wallet.sendTip(tip)
  expect(await balanceOf('PHP')).toBe(String(Number(before) - 50))
})
