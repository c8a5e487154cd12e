import type { Amount } from '@/common/amounts/decimal_text'
import { KxFormatUtil } from '@/common/amounts/kx_format_util'
import { money } from '@/common/amounts/money'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { countCharacters } from '@/common/inputs/characters'
import { withoutBlanks } from '@/common/inputs/form_filters'
import { session } from '@/session/session'

// The rules for money that players give each other, as a tip or in the chat.

/** The smallest and the largest amount; `null` means no limit. */
export interface Limits {
  min: string | null
  max: string | null
}

/** Finds the limits for a currency, whose code may be in upper or lower case. */
export function limitsOf(
  currency: string,
  list: { currency: string | null; minMoney: string | null; maxMoney: string | null }[] | null,
): Limits {
  const row = list?.findLast((one) => one.currency?.toUpperCase() === currency.toUpperCase())
  return { min: row?.minMoney ?? null, max: row?.maxMoney ?? null }
}

/** Which limit an amount breaks; `null` if none. */
export function brokenLimit(amount: Amount, { min, max }: Limits): 'min' | 'max' | null {
  if (max !== null && money(amount).gt(money(max))) return 'max'
  return min !== null && money(amount).lt(money(min)) ? 'min' : null
}

/** Lowers the maximum to the player's balance if that is smaller. */
export function withinBalance(limits: Limits, currency: string, balance: Amount): Limits {
  const all = WalletCurrency.plainAmount(balance, currency)
  return { ...limits, max: brokenLimit(all, limits) === 'max' ? limits.max : all }
}

/** Removes blanks and the "@" that the chat puts before a player's name. */
export const receiverName = (text: string) => withoutBlanks(text).replace(/^@/, '')

/** The error text for a player's name that is too short or too long; `null` if its length is fine. */
export function nameProblem(name: string) {
  const length = countCharacters(name)
  if (length < 3) return 'auth_user_name_error1'
  return length > 14 ? 'auth_user_name_error2' : null
}

/** An amount in the player's local currency; empty while the exchange rate is unknown. */
export function localValue(
  amount: string,
  currency: string,
  exchange: (from: string, to: string, amount: Amount) => Amount | null,
) {
  const local = session.site.areaCurrency ?? ''
  const worth = exchange(currency, local, amount || '0')
  return worth === null ? '' : WalletCurrency.currency(local) + KxFormatUtil.formatAmount2(worth)
}
