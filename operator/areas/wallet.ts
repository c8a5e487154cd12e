/*
 * Connects the cashier's requests to the wallet modules: balances, deposits, withdrawals, their
 * records, and tips. Most of the work lies in those modules; the handlers here find the player,
 * read the currency from the path or the body, and filter and page the lists. The records share
 * one path: take the filters out of the body, select entries, turn them into rows, and pass the
 * rest of the body to `pageOf`. `settings` can bar payments or make the identity check fail.
 */
import { type Call, loggedIn, serve } from '../core'
import { currencies, isCrypto, ratios, walletOf } from '../money'
import { pageOf, within } from '../records'
import { cardList, chooseForCoins } from '../wallet/bonus_cards'
import { channelById, cryptoMethods, fiatMethods } from '../wallet/channels'
import { codesFor, identityOf, mailCode, savedFor } from '../wallet/checks'
import { coinsRow, rainDetail } from '../wallet/coins'
import { depositRow, depositsOf, recharge } from '../wallet/deposits'
import { FILTERS } from '../wallet/entries'
import { feeConfig } from '../wallet/fees'
import { formOf, lastForm } from '../wallet/forms'
import { limits, NEEDED_BETS, tip, tipFrom } from '../wallet/gifts'
import { ledgerOf } from '../wallet/ledger'
import { networksOf } from '../wallet/networks'
import { maintenance, payoutsOf } from '../wallet/payouts'
import { turnoverRow } from '../wallet/turnover'
import { banksOf } from '../wallet/methods'
import { exchange, withdrawalRow } from '../wallet/withdrawals'
import { settings, serveWithDelays } from './cashier_settings'

/**
 * The path may hold the code in small letters: /rechargeConfig/php/list gives PHP. Routes without
 * `:currency` can't use this.
 */
const currencyOf = ({ params }: Call) => params.currency!.toUpperCase()

const wallets = (call: Call) => {
  const player = loggedIn(call)
  // The results are dropped: the calls matter for what they do to `player.wallets`, which is read
  // next, so they must come first. In the answer, the first network of a coin is its mainnet, and
  // fiat wallets have null instead of a list.
  for (const currency of currencies) walletOf(player, currency)
  return player.wallets.map((wallet) => ({
    ...wallet,
    currencyChainNames: isCrypto(wallet.currency)
      ? networksOf(wallet.currency).map(({ code, name, fullName }, i) => ({
          fullName,
          mainnet: i === 0,
          name,
          network: code,
        }))
      : null,
  }))
}

// These two use plain `serve`, so what `serveWithDelays` does to the routes below doesn't touch
// them.
serve({
  'GET /api/web/player/getWalletInfo': wallets,
  'POST /api/web/currencyRatio/list': ratios,
})

serveWithDelays({
  // Deposits

  'POST /api/web/pay/payCheck': (call) => {
    // The type is compared as text: '2' asks about withdrawals, and anything else about deposits.
    // If only 'withdrawals' is barred, '2' gives false, while '1' gives true for a player with
    // status 0.
    const isWithdrawal = call.body.type === '2'
    return loggedIn(call).status === 0 && !settings.barred.includes(isWithdrawal ? 'withdrawals' : 'deposits')
  },
  'POST /api/web/rechargeConfig/:currency/list': (call) =>
    fiatMethods(currencyOf(call), call.headers.host, String(call.headers.language)),
  'POST /api/web/rechargeConfig/:currency/networks': (call) => cryptoMethods(currencyOf(call)),
  'POST /api/web/pay/listRechargeBank': (call) =>
    loggedIn(call) && formOf(channelById(call.body.payConfigId)),
  'POST /api/web/pay/listPlayerDeposit': (call) =>
    lastForm(loggedIn(call), channelById(call.body.payConfigId)),
  'POST /api/web/pay/recharge': recharge,
  'POST /api/web/activityCenter/listRechargeTasks': cardList,
  'POST /api/web/activityCenter/relateRechargeTask': chooseForCoins,

  'POST /api/web/esdata/coinsMosaic/list': (call) => {
    const { currency, displayType, mosaicStatus, ...page } = call.body
    const player = loggedIn(call)
    // The currency is compared on the ledger's entries, but the type and status below on the
    // finished rows, since `turnoverRow` supplies the fields that the app filters by.
    const rows = ledgerOf(player)
      .turnover.filter((one) => one.currency === currency.toUpperCase())
      .map(turnoverRow(player))
    // An empty filter lets all rows through. Filtering comes before paging, so that a page isn't
    // left with gaps.
    return pageOf(
      rows.filter(
        (row) =>
          (!displayType || row.displayType === displayType) &&
          (!mosaicStatus || row.mosaicStatus === mosaicStatus),
      ),
      page,
    )
  },

  // Withdrawals

  'POST /api/web/cashConfig/:currency/list': (call) => payoutsOf(loggedIn(call), currencyOf(call)),
  'POST /api/web/cashConfig/fee': feeConfig,
  'POST /api/web/cashConfig/getAdjustDetail': maintenance,
  'POST /api/web/pay/listPlayerExchange': (call) => {
    const { currency } = call.body
    // Newest first. `toReversed` makes a copy for coins, so [new, old] is sent as [old, new] while
    // this list keeps its order.
    const saved = savedFor(loggedIn(call), currency)
    // The app fills in the first account of this list for fiat money, but the last one for coins. So both are the
    // newest.
    const exchangeVOList = isCrypto(currency) ? saved.toReversed() : saved
    // A player without saved accounts gets an empty list, not an entry with no accounts in it.
    return exchangeVOList.length ? [{ currency, exchangeVOList, withdrawalVerify: true }] : []
  },
  'POST /api/web/pay/listExchangeBank': ({ body }) =>
    banksOf(body.currency).map(({ id, name }) => ({ id, name, bankTitle: name })),
  'POST /api/web/pay/checkExchangeBefore': (call) => codesFor(loggedIn(call)),
  'POST /api/web/pay/exchange': exchange,
  'POST /api/web/pay/sendWithdrawEmail': mailCode({ isGuarded: true }),

  'POST /api/web/pay/getRechargeUserKycStatus': (call) => {
    // With `settings.identity` at 'fails' the answer is FAILED whatever this status is; the player
    // himself isn't changed.
    const status = identityOf(loggedIn(call))
    return settings.identity === 'fails'
      ? { status: 'FAILED', msg: 'The bank could not confirm you' }
      : { status }
  },
  'POST /api/web/pay/createRechargeUserKyc': (call) => {
    const player = loggedIn(call)
    // Stored before `identityOf` is called, so the answer is worked out from the new state. A
    // failing check also overwrites an earlier success with false.
    player.more.payerChecked = settings.identity !== 'fails'
    return { status: identityOf(player) }
  },

  // Records

  'POST /api/web/pay/listDeposits': (call) => {
    const { createTime1, createTime2, paymentStatus, ...page } = call.body
    // Time and status are tested on the deposits themselves; only those that pass become rows.
    // Without `paymentStatus`, the time range alone decides.
    const rows = depositsOf(loggedIn(call)).filter(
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
    // Translates the app's codes into the ledger's `op` values. Without `op`, `wanted` is
    // undefined and all kinds pass; an empty array is still a filter, and nothing passes it.
    const wanted = (op as number[] | undefined)?.map((code) => FILTERS[code])
    const rows = ledgerOf(player).coins.filter(
      (one) => within(one.time, beginTime, endTime) && (!wanted || wanted.includes(one.op)),
    )
    return pageOf(rows.map(coinsRow(player)), page)
  },
  'POST /api/web/coins/selectPlayerRainCoins': rainDetail,

  // Tips

  'POST /api/web/chatChannel/tip-config': () => ({ list: limits, needWater: NEEDED_BETS, status: true }),
  'POST /api/web/chatChannel/tipCheck': (call) => void tipFrom(call),
  'POST /api/web/chat/tip': tip,
  'POST /api/web/chat/sendTipEmail': mailCode({ isGuarded: false }),
})
