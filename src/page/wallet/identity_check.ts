import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { whileHere, whileOnTop } from '@/session/session'

/** Their payment service wants to know the player first. */
export const asksIdentity = (currency: string) => /^(eur|gbp)$/i.test(currency)

/**
 * Whether money may move in a currency. A player who is not known yet is led to the form, if he is still where he tapped.
 * What one player has begun is not for another to end.
 */
export async function checkKYC(currency: string, isStillHere = whileOnTop()): Promise<boolean> {
  if (!asksIdentity(currency)) return true
  const hasLeft = whileHere()
  const isKnown = await WalletRepository.checkKYC(currency.toUpperCase())
  if (isKnown || hasLeft()) return !hasLeft()
  if (!isStillHere()) {
    KxToastWidget.showWarning('order_left')
    return false
  }
  const form = () => import('../identity/wallet/wallet_new_kyc_page.vue')
  const isDone = await navigator.to(form, { currency: currency.toUpperCase() })
  if (hasLeft()) return false
  if (!isDone) KxToastWidget.showError('wallet_kyc_required')
  return !!isDone
}
