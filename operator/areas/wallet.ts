import { accountOf, findPlayer } from '../account/accounts'
import { sendCode } from '../account/codes'
import { type Call, loggedIn, Refusal, serve } from '../core'
import { currencies, isCrypto, ratios, walletOf } from '../money'
import { pageOf, within } from '../records'
import { banksOf, cashWays, channelById, cryptoWays, fiatWays, formOf } from '../wallet/channels'
import { coinsRow, rainDetail, tip, tipFrom, tipLimits } from '../wallet/coins'
import { depositRow, recharge } from '../wallet/deposits'
import { FILTERS, ledgerOf, turnoverRow } from '../wallet/ledger'
import { exchange, feeConfig, savedFor, withdrawalRow } from '../wallet/withdrawals'

const wallets = (call: Call) => {
  const player = loggedIn(call)
  for (const currency of currencies) walletOf(player, currency)
  return player.wallets.map((wallet) => ({
    ...wallet,
    currencyChainNames: isCrypto(wallet.currency)
      ? cryptoWays(wallet.currency).map(({ network, name, fullName }, i) => ({
          fullName,
          mainnet: i === 0,
          name,
          network,
        }))
      : null,
  }))
}

function mail(call: Call) {
  const player = loggedIn(call)
  const { account } = call.body
  const owner = findPlayer(String(account))
  if (owner && owner !== player) throw new Refusal(10010502, 'This e-mail address is in use')
  sendCode(account)
}

serve({
  'GET /api/web/player/getWalletInfo': wallets,
  'POST /api/web/currencyRatio/list': ratios,

  'POST /api/web/pay/payCheck': (call) => loggedIn(call).status === 0,
  'POST /api/web/rechargeConfig/:currency/list': ({ params }) => fiatWays(params.currency!.toUpperCase()),
  'POST /api/web/rechargeConfig/:currency/networks': ({ params }) =>
    cryptoWays(params.currency!.toUpperCase()),
  'POST /api/web/pay/listRechargeBank': (call) => formOf(call.body.payConfigId, loggedIn(call).mobileArea),
  'POST /api/web/pay/listPlayerDeposit': (call) => {
    const { currency, way } = channelById(call.body.payConfigId)
    const last = ledgerOf(loggedIn(call)).deposits.find((one) => one.way === way && one.currency === currency)
    const { bankCode, bankName, name, mobile, accountNo } = last?.form ?? {}
    return { bankCode, bankName, name, phone: mobile, accountNo }
  },
  'POST /api/web/pay/recharge': recharge,
  'POST /api/web/esdata/coinsMosaic/list': (call) => {
    const { currency, displayType, mosaicStatus, ...page } = call.body
    const player = loggedIn(call)
    const rows = ledgerOf(player)
      .turnover.filter((one) => one.currency === currency.toUpperCase())
      .map(turnoverRow(player))
    return pageOf(
      rows.filter(
        (row) =>
          (!displayType || row.displayType === displayType) &&
          (!mosaicStatus || row.mosaicStatus === mosaicStatus),
      ),
      page,
    )
  },

  'POST /api/web/cashConfig/:currency/list': (call) => {
    const currency = call.params.currency!.toUpperCase()
    return cashWays(currency, walletOf(loggedIn(call), currency).wallet)
  },
  'POST /api/web/cashConfig/fee': feeConfig,
  'POST /api/web/cashConfig/getAdjustDetail': () => null,
  'POST /api/web/pay/listPlayerExchange': (call) => {
    const { currency } = call.body
    const exchangeVOList = savedFor(loggedIn(call), currency)
    return exchangeVOList.length ? [{ currency, exchangeVOList, withdrawalVerify: true }] : []
  },
  'POST /api/web/pay/listExchangeBank': ({ body }) =>
    banksOf(body.currency).map(({ id, name }) => ({ id, name, bankTitle: name })),
  'POST /api/web/pay/checkExchangeBefore': (call) => {
    const { verifyEmail, verifyMobile } = accountOf(loggedIn(call))
    const bindEmail = !verifyEmail && !verifyMobile
    return { bindEmail, bindPhone: false, emailCode: false, phoneCode: false, withdrawalVerify: true }
  },
  'POST /api/web/pay/exchange': exchange,
  'POST /api/web/pay/sendWithdrawEmail': mail,

  'POST /api/web/pay/getRechargeUserKycStatus': (call) => ({
    status: loggedIn(call).more.payerChecked ? 'ACTIVE' : 'NONE',
  }),
  'POST /api/web/pay/createRechargeUserKyc': (call) => {
    if (!call.body.email) throw new Refusal(500, 'The e-mail address is missing')
    loggedIn(call).more.payerChecked = true
    return { status: 'ACTIVE' }
  },

  'POST /api/web/pay/listDeposits': (call) => {
    const { createTime1, createTime2, paymentStatus, ...page } = call.body
    const rows = ledgerOf(loggedIn(call)).deposits.filter(
      ({ time, status }) =>
        within(time, createTime1, createTime2) && (!paymentStatus || status === paymentStatus),
    )
    return pageOf(rows.map(depositRow), page)
  },
  'POST /api/web/pay/listWithdrawals': (call) => {
    const { createTime1, createTime2, auditStatus, ...page } = call.body
    const rows = ledgerOf(loggedIn(call)).withdrawals.filter(
      ({ time, status }) =>
        within(time, createTime1, createTime2) && (!auditStatus || status === auditStatus),
    )
    return pageOf(rows.map(withdrawalRow), page)
  },
  'POST /api/web/coins/selectPlayerCoinsById': (call) => {
    const player = loggedIn(call)
    const { beginTime, endTime, op, ...page } = call.body
    const wanted = (op as number[] | undefined)?.map((code) => FILTERS[code])
    const rows = ledgerOf(player).coins.filter(
      (one) => within(one.time, beginTime, endTime) && (!wanted || wanted.includes(one.op)),
    )
    return pageOf(rows.map(coinsRow(player)), page)
  },
  'POST /api/web/coins/selectPlayerRainCoins': rainDetail,

  'POST /api/web/chatChannel/tip-config': () => ({ list: tipLimits, needWater: '100.00', status: true }),
  'POST /api/web/chatChannel/tipCheck': (call) => void tipFrom(call),
  'POST /api/web/chat/tip': tip,
  'POST /api/web/chat/sendTipEmail': mail,
})
