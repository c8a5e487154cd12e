import type { Amount } from '@/common/amounts/decimal_text'
import { KxFormatUtil } from '@/common/amounts/kx_format_util'
import { money } from '@/common/amounts/money'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { countCharacters } from '@/common/inputs/characters'
import { withoutBlanks } from '@/common/inputs/form_filters'
import { session } from '@/session/session'

// What holds for money that a player gives away, wherever he does it.

/** `null` means none. */
export interface Limits {
  min: string | null
  max: string | null
}

/** Those of a currency, in whichever letters it is written. */
export function limitsOf(
  currency: string,
  list: { currency: string | null; minMoney: string | null; maxMoney: string | null }[] | null,
): Limits {
  const row = list?.findLast((one) => one.currency?.toUpperCase() === currency.toUpperCase())
  return { min: row?.minMoney ?? null, max: row?.maxMoney ?? null }
}

/** Which limit an amount breaks. */
export function brokenLimit(amount: Amount, { min, max }: Limits): 'min' | 'max' | null {
  if (max !== null && money(amount).gt(money(max))) return 'max'
  return min !== null && money(amount).lt(money(min)) ? 'min' : null
}

/** Nobody gives more than he has. */
export function withinBalance(limits: Limits, currency: string, balance: Amount): Limits {
  const all = WalletCurrency.plainAmount(balance, currency)
  return { ...limits, max: brokenLimit(all, limits) === 'max' ? limits.max : all }
}

/** Copied from a chat, a player's name has its sign before it. */
export const receiverName = (text: string) => withoutBlanks(text).replace(/^@/, '')

/** What is wrong with the length of a player's name. */
export function nameProblem(name: string) {
  const length = countCharacters(name)
  if (length < 3) return 'auth_user_name_error1'
  return length > 14 ? 'auth_user_name_error2' : null
}

/** What an amount is worth where the player lives; empty while nobody knows. */
export function localValue(
  amount: string,
  currency: string,
  exchange: (from: string, to: string, amount: Amount) => Amount | null,
) {
  const local = session.site.areaCurrency ?? ''
  const worth = exchange(currency, local, amount || '0')
  return worth === null ? '' : WalletCurrency.currency(local) + KxFormatUtil.formatAmount2(worth)
}
