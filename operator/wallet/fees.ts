/*
 * Prices withdrawals and tells the client the terms behind the price. `feeConfig` for the quote
 * and `feeOf` for the charge share `priceIn` and the same counts from the player's ledger, so a
 * change there reaches both. `settings.fees` picks the free allowance: an amount per month if it
 * is 'amount', else a number of withdrawals per day.
 */
import { Decimal } from 'decimal.js'
import { settings } from '../areas/cashier_settings'
import { type Call, loggedIn } from '../core'
import { convert, isCrypto, money, sum } from '../money'
import type { Player } from '../players'
import { dayText } from '../records'
import { round } from './channels'
import { ledgerOf } from './ledger'
import { turnoverLeft } from './turnover'

export const MAX_WITHDRAWALS_A_DAY = 5
export const MAX_OPEN_WITHDRAWALS = 3
const FREE_A_DAY = 3
/** How much can be withdrawn each month without a fee, in US dollars. */
const FREE_A_MONTH = '500'

/** What has to stay in the wallet after a withdrawal. Only yen have such a rule. */
export const reserveIn = (currency: string) => (currency === 'JPY' ? '100' : '0')

/** The fee of a withdrawal that isn't free: the network's fee for coins, else a fixed part and 2 %. */
const priceIn = (currency: string) =>
  isCrypto(currency)
    ? { virtualFee: convert(1, 'USD', currency), cashFee: '0', cashFeeRatio: '0' }
    : { virtualFee: '0', cashFee: round(0.1, currency), cashFeeRatio: '2' }

/**
 * Compares the first letters of the day texts, 10 for the same day and 7 for the same month, so it
 * relies on `dayText` starting with year and month, like 2031-04-09. Withdrawals with status 3 use
 * up no allowance.
 */
const madeSince = (player: Player, letters: number) =>
  ledgerOf(player).withdrawals.filter(
    ({ time, status }) =>
      status !== 3 && dayText(time).slice(0, letters) === dayText(Date.now()).slice(0, letters),
  )
export const withdrawalsToday = (player: Player) => madeSince(player, 10)
/**
 * Converts before adding, since withdrawals in different currencies share one monthly allowance.
 */
const thisMonth = (player: Player, currency: string) =>
  sum(madeSince(player, 7).map((one) => convert(one.amount, one.currency, currency)))

export const openWithdrawals = (player: Player) =>
  ledgerOf(player).withdrawals.filter(({ status }) => status === 1)

export function feeConfig(call: Call) {
  const player = loggedIn(call)
  const currency = String(call.body.currency).toUpperCase()
  const made = withdrawalsToday(player).length
  const byAmount = settings.fees === 'amount'
  const { virtualFee, ...price } = priceIn(currency)
  return {
    alreadyWithdrawAmount: byAmount ? thisMonth(player, currency).toFixed() : '0',
    alreadyWithdrawCount: made,
    virtualFee,
    exchangeNeedWater: money(turnoverLeft(player, currency), currency),
    remainBalance: reserveIn(currency),
    remainingWithdrawalsNumber: Math.max(0, MAX_OPEN_WITHDRAWALS - openWithdrawals(player).length),
    dayCashCount: MAX_WITHDRAWALS_A_DAY,
    datWithdrawCount: made,
    configVipRewardVO: {
      id: 1,
      tid: 10,
      status: 1,
      vipLevelType: 1,
      cashFreeType: byAmount ? 1 : 2,
      baseCurrency: 'USD',
      levelList: [
        {
          id: player.vipLevel + 1,
          level: player.vipLevel,
          levelName: `VIP ${player.vipLevel}`,
          dayCashTimes: FREE_A_DAY,
          monthCashLimit: byAmount ? FREE_A_MONTH : '0',
          cashFeeList: [{ ...price, currency }],
        },
      ],
    },
  }
}

/** What a withdrawal costs on top of its amount. */
export function feeOf(player: Player, currency: string, amount: string) {
  const { virtualFee, cashFee, cashFeeRatio } = priceIn(currency)
  const free =
    settings.fees === 'amount'
      ? new Decimal(convert(FREE_A_MONTH, 'USD', currency)).minus(thisMonth(player, currency))
      : withdrawalsToday(player).length < FREE_A_DAY
        ? amount
        : 0
  // With 450 of 500 dollars used this month, 50 of a 100 dollar withdrawal are free. The other 50
  // cost 2 %, which is 1, plus the fixed part. Beyond the allowance `free` is negative, and `max`
  // keeps it from raising the charge. The withdrawal must not be in the ledger yet, or it would
  // count against itself.
  const charged = new Decimal(amount).minus(Decimal.max(0, free))
  // Returns before the fixed parts are added, so a withdrawal within the allowance costs nothing.
  if (charged.lte(0)) return '0'
  return money(charged.times(cashFeeRatio).div(100).plus(cashFee).plus(virtualFee), currency)
}
