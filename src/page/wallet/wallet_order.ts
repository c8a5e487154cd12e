import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { DecimalText } from '@/common/amounts/decimal_text'

export const isFunded = ({ wallet }: WalletInfoBean) => !DecimalText.tolerant(wallet ?? '0').isZero

interface SortOptions {
  /** The selected currency. Its wallet comes first. */
  selected: string
  /**
   * Returns a wallet's value, converted to one common currency. Wallets with money are sorted by it, after the
   * selected wallet.
   */
  worthOf: (wallet: WalletInfoBean) => number
  /** Empty wallets come last. Among them, the wallets in these currencies come first. */
  ownCurrencies: (string | null)[]
}

export function sortWallets(
  wallets: readonly WalletInfoBean[],
  { selected, worthOf, ownCurrencies }: SortOptions,
) {
  const first = wallets.find(({ currency }) => currency === selected.toUpperCase())
  const place = ({ currency }: WalletInfoBean) => {
    const at = ownCurrencies.indexOf(currency)
    return at < 0 ? ownCurrencies.length : at
  }
  const worths = new Map(wallets.map((wallet) => [wallet, worthOf(wallet)]))
  return [...wallets].sort(
    (a, b) =>
      Number(b === first) - Number(a === first) ||
      Number(isFunded(b)) - Number(isFunded(a)) ||
      (isFunded(a) ? worths.get(b)! - worths.get(a)! : place(a) - place(b)),
  )
}
