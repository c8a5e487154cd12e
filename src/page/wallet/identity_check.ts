import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { withRetries } from '@/network/with_retries'
import { watchPlayer } from '@/session/session'

/** Whether a currency needs an identity check: the payment service for euros and pounds requires one. */
export const asksIdentity = (currency: string) => /^(eur|gbp)$/i.test(currency)

/** Returns the currencies for which the player still has to pass an identity check. */
export async function findUnidentified(currencies: string[]): Promise<string[]> {
  const asked = currencies.filter(asksIdentity).map((currency) => currency.toUpperCase())
  const isKnown = await Promise.all(
    asked.map((currency) => withRetries(() => WalletRepository.checkKYC(currency))),
  )
  return asked.filter((_, i) => !isKnown[i])
}

/** Opens the identity form for each of these currencies. Returns `true` if the player has completed all of them. */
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
