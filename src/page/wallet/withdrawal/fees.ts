import type { CashExchangeLIst, WalletConfigFee } from '@/api/wallet/withdraw_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { logger, LogLevel } from '@/kernel/logger'
import { amountText, type Money, money, strictMoney } from '@/common/amounts/money'

/**
 * The data for computing a withdrawal fee. If the player's VIP level has its own fee, that one applies; otherwise the
 * fee of `target`, the first currency that the balance can be exchanged to.
 */
export interface Tariff {
  config: WalletConfigFee
  target?: CashExchangeLIst
  isCrypto: boolean
  /** The amount that can still be withdrawn without a fee. */
  freeQuota: Amount
}

const levelOf = ({ configVipRewardVO }: WalletConfigFee) => configVipRewardVO?.levelList?.[0]
const feeRowOf = (config: WalletConfigFee) => levelOf(config)?.cashFeeList?.[0]

/**
 * Returns the amount that is free of fees each month, in the operator's base currency. It is 0 if a number of withdrawals
 * per day is free instead.
 */
export const monthLimitOf = (config: WalletConfigFee) =>
  (config.configVipRewardVO?.cashFreeType === 1 && levelOf(config)?.monthCashLimit) || '0'
/** Returns the currency in which the server counts how much the player has withdrawn without a fee. */
export const quotaCurrencyOf = (config: WalletConfigFee) => feeRowOf(config)?.currency ?? ''
/** Returns how many withdrawals per day are free of fees. */
export const freeTimesOf = (config: WalletConfigFee) => levelOf(config)?.dayCashTimes ?? 0

/** Returns the result of `work`, or 0 if it is negative or if the server has sent an invalid number. */
function orZero(work: () => Money) {
  try {
    const result = work()
    return result.isNegative() ? money() : result
  } catch (error) {
    logger.log(LogLevel.w, `Withdrawal fee: ${String(error)}`)
    return money()
  }
}

/**
 * Whether a withdrawal is free as a whole. `cashFreeType` 1: within the free amount of the month. Otherwise: while free
 * withdrawals are left today.
 */
const isFree = ({ config, freeQuota }: Tariff, amount: Amount) =>
  config.configVipRewardVO?.cashFreeType === 1
    ? money(amount).lte(money(freeQuota))
    : freeTimesOf(config) > (config.alreadyWithdrawCount ?? 0)

/** Returns the two parts of the fee: a share of the amount, and a fixed sum. Both are 0 for a free withdrawal. */
export function computeWithdrawFee(tariff: Tariff, amount: Amount) {
  if (isFree(tariff, amount)) return { feeRatio: money(), singleFee: money() }
  const { config, target, isCrypto } = tariff
  const own = feeRowOf(config)
  const single = strictMoney(own ? own.cashFee : target?.fee)
  const ratio = strictMoney(own ? own.cashFeeRatio : target?.feeRatio).div(100)
  if (!isCrypto) return { feeRatio: ratio, singleFee: single }
  const network = strictMoney(config.virtualFee)
  return { feeRatio: money(), singleFee: network.times(ratio.plus(1)).plus(single) }
}

/** Returns the fee for an amount. The part of the amount that is still free of fees (`freeQuota`) isn't charged. */
export function calculateFee(tariff: Tariff, amount: Amount): string {
  const fee = orZero(() => {
    const charged = money(amount).minus(money(tariff.freeQuota))
    if (charged.lte(0)) return money()
    const { feeRatio, singleFee } = computeWithdrawFee(tariff, amount)
    return charged.times(feeRatio).plus(singleFee)
  })
  return amountText(fee)
}

/**
 * Returns how much the player can still withdraw this month without a fee. `monthLimit`: the free amount per month,
 * in the currency of `quotaCurrencyOf()`.
 */
export function freeQuota(config: WalletConfigFee, monthLimit: Amount): string {
  return amountText(orZero(() => money(monthLimit).minus(money(config.alreadyWithdrawAmount))))
}

/** Returns the largest amount that a balance allows, after the fee and with `remainBalance` left in the wallet. */
export function computeMaxMoney(tariff: Tariff, balance: Amount, remainBalance: Amount): string {
  const most = orZero(() => {
    const { feeRatio, singleFee } = computeWithdrawFee(tariff, balance)
    return money(balance).minus(singleFee).minus(money(remainBalance)).div(feeRatio.plus(1))
  })
  return amountText(most, tariff.isCrypto ? 8 : 0)
}

/** Returns `most`, but no more than the limit for a single withdrawal. While the limit is unknown, returns 0. */
export const computeMaxAmount = (limit: Amount | null, most: Amount, decimals: number) =>
  amountText(money(most).lt(money(limit)) ? money(most) : money(limit), decimals)

/** Returns which limit an amount breaks, or `null` if it breaks neither. */
export function brokenLimit(amount: Amount, min: Amount, max: Amount): 'min' | 'max' | null {
  if (money(amount).gt(money(max))) return 'max'
  return money(amount).lt(money(min)) ? 'min' : null
}
