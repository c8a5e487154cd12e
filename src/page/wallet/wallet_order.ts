import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { DecimalText } from '@/common/amounts/decimal_text'

export const isFunded = ({ wallet }: WalletInfoBean) => !DecimalText.tolerant(wallet ?? '0').isZero

interface Order {
  /** The one that the player works in comes first. */
  selected: string
  /** Then those with money, by what it is worth. */
  worthOf: (wallet: WalletInfoBean) => number
  /** The empty ones come last, these first. */
  ownCurrencies: (string | null)[]
}

export function inOrder(wallets: readonly WalletInfoBean[], { selected, worthOf, ownCurrencies }: Order) {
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
