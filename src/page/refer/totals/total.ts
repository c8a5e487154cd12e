import { WalletCurrency } from '@/common/amounts/wallet_currency'
import type { Amount } from '@/common/amounts/decimal_text'

/** Formats an amount for the totals of a list. */
export const totalText = (amount: Amount | null | undefined, currency: string | null | undefined) =>
  WalletCurrency.amountByType(amount ?? '0', currency ?? '', { isFormatNumber: true })
