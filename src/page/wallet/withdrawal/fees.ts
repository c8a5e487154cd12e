import type { CashExchangeLIst, WalletConfigFee } from '@/api/wallet/withdraw_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { logger, LogLevel } from '@/kernel/logger'
import { amountText, type Money, money, strictMoney } from '@/common/amounts/money'

/** What the server charges: the player's VIP level, or else the currency that is paid out. */
export interface Tariff {
  config: WalletConfigFee
  target?: CashExchangeLIst
  isCrypto: boolean
  /** What can still be withdrawn without a fee. */
  freeQuota: Amount
}

const levelOf = ({ configVipRewardVO }: WalletConfigFee) => configVipRewardVO?.levelList?.[0]
const feeRowOf = (config: WalletConfigFee) => levelOf(config)?.cashFeeList?.[0]

/** What can be withdrawn a month without a fee, in the site's currency. */
export const monthLimitOf = (config: WalletConfigFee) => levelOf(config)?.monthCashLimit ?? '0'
/** The currency that the fee-free amount is counted in. */
export const quotaCurrencyOf = (config: WalletConfigFee) => feeRowOf(config)?.currency ?? ''
/** Withdrawals a day without a fee. */
export const freeTimesOf = (config: WalletConfigFee) => levelOf(config)?.dayCashTimes ?? 0

/** A text that is no number leaves the result unknown, and then nothing is promised. */
function orZero(work: () => Money) {
  try {
    const result = work()
    return result.isNegative() ? money() : result
  } catch (error) {
    logger.log(LogLevel.w, `Withdrawal fee: ${String(error)}`)
    return money()
  }
}

/** Free up to an amount a month, or so many times a day. */
const isFree = ({ config, freeQuota }: Tariff, amount: Amount) =>
  config.configVipRewardVO?.cashFreeType === 1
    ? money(amount).lte(money(freeQuota))
    : freeTimesOf(config) > (config.alreadyWithdrawCount ?? 0)

/** A share of the amount, and a fixed fee; both are 0 while the withdrawal is free. */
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

/** The fee of a typed amount: all that the maximum leaves room for. */
export function calculateFee(tariff: Tariff, amount: Amount): string {
  const fee = orZero(() => {
    const charged = money(amount).minus(money(tariff.freeQuota))
    if (charged.lte(0)) return money()
    const { feeRatio, singleFee } = computeWithdrawFee(tariff, amount)
    return charged.times(feeRatio).plus(singleFee)
  })
  return amountText(fee)
}

/** What is left of the month's fee-free amount, given in the currency that it is counted in. */
export function freeQuota(config: WalletConfigFee, monthLimit: Amount): string {
  return amountText(orZero(() => money(monthLimit).minus(money(config.alreadyWithdrawAmount))))
}

/** The most that a balance allows once the fee is paid and the reserve kept. */
export function computeMaxMoney(tariff: Tariff, balance: Amount, remainBalance: Amount): string {
  const most = orZero(() => {
    const { feeRatio, singleFee } = computeWithdrawFee(tariff, balance)
    return money(balance).minus(singleFee).minus(money(remainBalance)).div(feeRatio.plus(1))
  })
  return amountText(most, tariff.isCrypto ? 8 : 0)
}

/** The same within the largest single withdrawal; an unknown limit allows nothing. */
export const computeMaxAmount = (limit: Amount | null, most: Amount, decimals: number) =>
  amountText(money(most).lt(money(limit)) ? money(most) : money(limit), decimals)

/** Which limit an amount breaks. */
export function brokenLimit(amount: Amount, min: Amount, max: Amount): 'min' | 'max' | null {
  if (money(amount).gt(money(max))) return 'max'
  return money(amount).lt(money(min)) ? 'min' : null
}
