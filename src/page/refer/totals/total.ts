import { WalletCurrency } from '@/common/amounts/wallet_currency'
import type { Amount } from '@/common/amounts/decimal_text'

/** An amount of a list's totals. */
export const totalText = (amount: Amount | null | undefined, currency: string | null | undefined) =>
  WalletCurrency.amountByType(amount ?? '0', currency ?? '', { isFormatNumber: true })
