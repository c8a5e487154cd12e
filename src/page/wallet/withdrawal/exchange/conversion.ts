import type { SubFiatTypeBean } from '@/api/wallet/withdraw_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { exactSum } from '@/common/amounts/exact_amounts'
import { KxFormatUtil } from '@/common/amounts/kx_format_util'
import { amountText, money, strictMoney } from '@/common/amounts/money'
import { CurrencyKind } from '../../rates/page_currency'
import type { Transfer } from '../withdrawal_state'

/** The fees and the exchange rate between two currencies. */
export interface Conversion {
  /** The currency codes, in capital letters. */
  from: string
  to: string
  /** A fixed fee, deducted from the source amount before the exchange. */
  fee: string | null
  /** A further fee, in percent of the exchanged amount. */
  feeRatio: string | null
  /** Converts an amount without any fees; returns `null` while an exchange rate is missing. */
  exchange: (from: string, to: string, amount: Amount) => string | null
}

/** Returns the fees for exchanging to `target`. If several methods offer it, the last in the list counts. */
export function feesOf(methods: readonly SubFiatTypeBean[], target: string) {
  const offers = methods.flatMap(({ cashExchangeLIst }) => cashExchangeLIst ?? [])
  const { fee = null, feeRatio = null } =
    offers.findLast(({ exchangeCurrency }) => exchangeCurrency?.toUpperCase() === target) ?? {}
  return { fee, feeRatio }
}

const parseFees = ({ fee, feeRatio }: Conversion) => {
  try {
    return {
      single: strictMoney(fee ?? ''),
      factor: strictMoney(feeRatio ?? '')
        .div(100)
        .plus(1),
    }
  } catch {
    return null
  }
}

/** Returns what the player receives for `source`, after fees; `null` while a rate or the fee is unknown. */
export function convert(source: Amount, conversion: Conversion): string | null {
  const prices = parseFees(conversion)
  if (!prices) return null
  const rest = money(source).minus(prices.single).div(prices.factor)
  return conversion.exchange(conversion.from, conversion.to, rest.gt(0) ? amountText(rest) : '0')
}

/** Returns what the player pays to receive `target`, with fees; `null` while a rate or the fee is unknown. */
export function priceOf(target: Amount, conversion: Conversion): string | null {
  const prices = parseFees(conversion)
  const worth = conversion.exchange(conversion.to, conversion.from, target)
  if (!prices || worth === null) return null
  return money(worth).gt(0) ? amountText(money(worth).times(prices.factor).plus(prices.single)) : '0'
}

/** Rounds an amount to the decimals that a wallet can hold: 8 for crypto, 2 for fiat. */
export function inWallet(amount: string | null, isCrypto: boolean): string | null {
  if (amount === null) return null
  const text = (isCrypto ? KxFormatUtil.formatAmountMax8 : KxFormatUtil.formatAmountZero)(amount)
  return money(text).isZero() ? '0' : text
}

/**
 * Returns what the player pays to receive `target`, rounded to the decimals of his wallet. If the rounded price is
 * too low to buy all of `target`, it is raised by the smallest unit.
 */
export function priceInWallet(target: string, conversion: Conversion, isCrypto: boolean): string | null {
  const price = inWallet(priceOf(target, conversion), isCrypto)
  if (price === null || price === '0') return price
  const isEnough = money(convert(price, conversion)).gte(money(target))
  return isEnough ? price : amountText(money(price).plus(isCrypto ? '0.00000001' : '0.01'))
}

/**
 * Creates an exchange for a withdrawal. The received amount and the new balance are getters, because rates, fees and
 * balances may change while the player fills in the form.
 */
export function transferOf(
  money_left: string,
  type: number | null,
  conversion: Conversion,
  balance: () => string,
): Transfer {
  let known = '0'
  const { fee, feeRatio } = conversion
  return {
    coin_left: conversion.from,
    money_left,
    coin_right: conversion.to,
    fees: { fee, feeRatio },
    get money_right() {
      const amount = convert(money_left, { ...conversion, ...this.fees })
      // If a needed rate is missing after a reload, the most recent amount is returned.
      return (known = inWallet(amount, type === CurrencyKind.crypto) ?? known)
    },
    selectedCurrencyExchangeType: type ?? 0,
    get balanceAfterExchange() {
      return exactSum(this.money_right, balance())
    },
  }
}
