import type { CashExchangeLIst, SubFiatTypeBean } from '@/api/wallet/withdraw_bean'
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
  /** By the rates alone; 0 while one is missing. */
  exchange: (from: string, to: string, amount: Amount) => string
}

/** The fees of a target; of several methods that offer it, the last one's. */
export function feesOf(methods: readonly SubFiatTypeBean[], target?: CashExchangeLIst) {
  const offers = methods.flatMap(({ cashExchangeLIst }) => cashExchangeLIst ?? [])
  const { fee = null, feeRatio = null } =
    offers.findLast(({ exchangeCurrency }) => exchangeCurrency === target?.exchangeCurrency) ?? {}
  return { fee, feeRatio }
}

/** An unknown fee promises nothing. */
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

/** What an amount becomes. */
export function becomes(source: Amount, conversion: Conversion): string {
  const prices = pricesOf(conversion)
  const rest = prices && money(source).minus(prices.single).div(prices.factor)
  return rest?.gt(0) ? conversion.exchange(conversion.from, conversion.to, amountText(rest)) : '0'
}

/** What has to be given for an amount. */
export function costs(target: Amount, conversion: Conversion): string {
  const prices = pricesOf(conversion)
  const worth = money(conversion.exchange(conversion.to, conversion.from, target))
  return prices && worth.gt(0) ? amountText(worth.times(prices.factor).plus(prices.single)) : '0'
}

/** As a wallet of its kind can hold it. */
export function inWallet(amount: string, isCrypto: boolean): string {
  const text = (isCrypto ? KxFormatUtil.formatAmountMax8 : KxFormatUtil.formatAmountZero)(amount)
  return money(text).isZero() ? '0' : text
}

/** The same for what an amount costs. Rounded, it may bring a trifle less than was asked for: then it is one unit more. */
export function priceInWallet(target: string, conversion: Conversion, isCrypto: boolean): string {
  const price = inWallet(costs(target, conversion), isCrypto)
  const isEnough = money(becomes(price, conversion)).gte(money(target))
  return isEnough || price === '0' ? price : amountText(money(price).plus(isCrypto ? '0.00000001' : '0.01'))
}

/** The player is paid out of what an amount becomes. Rates move on while he fills in the form, and so does this. */
export function transferOf(
  money_left: string,
  { type, exchangeAmount }: CashExchangeLIst,
  conversion: Conversion,
): Transfer {
  return {
    coin_left: conversion.from,
    money_left,
    coin_right: conversion.to,
    get money_right() {
      return inWallet(becomes(money_left, conversion), type === CurrencyKind.crypto)
    },
    selectedCurrencyExchangeType: type ?? 0,
    get balanceAfterExchange() {
      return exactSum(this.money_right, exchangeAmount ?? '0')
    },
  }
}
