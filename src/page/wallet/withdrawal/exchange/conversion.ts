import type { SubFiatTypeBean } from '@/api/wallet/withdraw_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { exactSum } from '@/common/amounts/exact_amounts'
import { KxFormatUtil } from '@/common/amounts/kx_format_util'
import { amountText, money, strictMoney } from '@/common/amounts/money'
import { CurrencyKind } from '../../rates/page_currency'
import type { Transfer } from '../withdrawal_state'

/** What a currency costs in another one. */
export interface Conversion {
  /** In capital letters. */
  from: string
  to: string
  /** Taken from the source before it is exchanged. */
  fee: string | null
  /** In percent. */
  feeRatio: string | null
  /** By the rates alone; `null` while one is missing. */
  exchange: (from: string, to: string, amount: Amount) => string | null
}

/** The fees of a target; of several methods that offer it, the last one's. */
export function feesOf(methods: readonly SubFiatTypeBean[], target: string) {
  const offers = methods.flatMap(({ cashExchangeLIst }) => cashExchangeLIst ?? [])
  const { fee = null, feeRatio = null } =
    offers.findLast(({ exchangeCurrency }) => exchangeCurrency?.toUpperCase() === target) ?? {}
  return { fee, feeRatio }
}

const pricesOf = ({ fee, feeRatio }: Conversion) => {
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

/** What an amount becomes; `null` while a rate or the fee is unknown. */
export function becomes(source: Amount, conversion: Conversion): string | null {
  const prices = pricesOf(conversion)
  if (!prices) return null
  const rest = money(source).minus(prices.single).div(prices.factor)
  return conversion.exchange(conversion.from, conversion.to, rest.gt(0) ? amountText(rest) : '0')
}

/** What has to be given for an amount; `null` likewise. */
export function costs(target: Amount, conversion: Conversion): string | null {
  const prices = pricesOf(conversion)
  const worth = conversion.exchange(conversion.to, conversion.from, target)
  if (!prices || worth === null) return null
  return money(worth).gt(0) ? amountText(money(worth).times(prices.factor).plus(prices.single)) : '0'
}

/** As a wallet of its kind can hold it. */
export function inWallet(amount: string | null, isCrypto: boolean): string | null {
  if (amount === null) return null
  const text = (isCrypto ? KxFormatUtil.formatAmountMax8 : KxFormatUtil.formatAmountZero)(amount)
  return money(text).isZero() ? '0' : text
}

/** The same for what an amount costs. Rounded, it may bring a trifle less than was asked for: then it is one unit more. */
export function priceInWallet(target: string, conversion: Conversion, isCrypto: boolean): string | null {
  const price = inWallet(costs(target, conversion), isCrypto)
  if (price === null || price === '0') return price
  const isEnough = money(becomes(price, conversion)).gte(money(target))
  return isEnough ? price : amountText(money(price).plus(isCrypto ? '0.00000001' : '0.01'))
}

/**
 * The player is paid out of what an amount becomes, and of what the other wallet holds already. Rates, fees and balance
 * move on while he fills in the form, and so does this.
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
      const amount = becomes(money_left, { ...conversion, ...this.fees })
      // Newer rates may lack one that was there.
      return (known = inWallet(amount, type === CurrencyKind.crypto) ?? known)
    },
    selectedCurrencyExchangeType: type ?? 0,
    get balanceAfterExchange() {
      return exactSum(this.money_right, balance())
    },
  }
}
