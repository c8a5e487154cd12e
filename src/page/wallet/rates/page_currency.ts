import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { money } from '@/common/amounts/money'

export enum CurrencyKind {
  crypto = 1,
  fiat = 2,
}

interface Preferences {
  kind: CurrencyKind
  /** The currency that the player has selected for the whole app. */
  selected: { currency: string; kind: number }
  worthOf: (wallet: WalletInfoBean) => number
  /** The default currencies: first the one of the player's area, then the operator's base currency. */
  siteCurrencies: (string | null)[]
}

/**
 * Returns the currency that a wallet page starts with: the one that the player has selected, or else the one with the
 * most valuable balance, or else a default. In capital letters; empty until the wallets have loaded.
 */
export function pageCurrency(wallets: readonly WalletInfoBean[], preferences: Preferences): string {
  const { kind, selected, worthOf, siteCurrencies } = preferences
  if (selected.kind === kind && selected.currency) return selected.currency.toUpperCase()
  const own = wallets.filter(({ type }) => type === kind)
  let best: { worth: number; currency: string | null } | undefined
  for (const wallet of own)
    if (money(wallet.wallet).gt(0)) {
      const worth = worthOf(wallet)
      if (!best || worth > best.worth) best = { worth, currency: wallet.currency }
    }
  const ofSite = kind === CurrencyKind.fiat && siteCurrencies.find(Boolean)
  const currency = best ? best.currency : ofSite || own[0]?.currency
  return currency?.toUpperCase() ?? ''
}
