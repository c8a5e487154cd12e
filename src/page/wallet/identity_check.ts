import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { askBriefly } from '@/network/attempt'
import { watchPlayer } from '@/session/session'

/** The payment service of these currencies wants to know the player first. */
export const asksIdentity = (currency: string) => /^(eur|gbp)$/i.test(currency)

/** The currencies whose payment service doesn't know the player yet. Without an answer, the server decides about the order. */
export async function findUnidentified(currencies: string[]): Promise<string[]> {
  const asked = currencies.filter(asksIdentity).map((currency) => currency.toUpperCase())
  const isKnown = await Promise.all(
    asked.map((currency) => askBriefly(WalletRepository.checkKYC(currency), true)),
  )
  return asked.filter((_, i) => !isKnown[i])
}

/** Opens the form that makes the player known, for each of these currencies. Returns whether he is known then. */
export async function identify(currencies: string[], isStillHere: () => boolean): Promise<boolean> {
  const isSamePlayer = watchPlayer()
  for (const currency of currencies) {
    if (!isStillHere()) {
      if (isSamePlayer()) KxToastWidget.showWarning('order_left')
      return false
    }
    const isDone = await navigator.to(() => import('../identity/wallet/wallet_new_kyc_page.vue'), {
      currency,
    })
    if (isDone) continue
    if (isSamePlayer()) KxToastWidget.showError('wallet_kyc_required')
    return false
  }
  return isSamePlayer()
}
