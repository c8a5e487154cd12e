import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { money } from '@/common/amounts/money'

export enum CurrencyKind {
  crypto = 1,
  fiat = 2,
}

interface Wishes {
  kind: CurrencyKind
  /** What the player works in everywhere else. */
  selected: { currency: string; kind: number }
  worthOf: (wallet: WalletInfoBean) => number
  /** The site's own currencies, the local one first. */
  siteCurrencies: (string | null)[]
}

/**
 * The currency that a page of the wallet opens with: the player's own, else the one that most is worth in, else the
 * site's. In capital letters; empty while no wallet is known.
 */
export function pageCurrency(wallets: readonly WalletInfoBean[], wishes: Wishes): string {
  const { kind, selected, worthOf, siteCurrencies } = wishes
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
