import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { whileHere } from '@/session/session'

/** Their payment service wants to know the player first. */
export const asksIdentity = (currency: string) => /^(eur|gbp)$/i.test(currency)

/**
 * Whether money may move in a currency. A player who is not known yet is led to the form. What one player has begun is
 * not for another to end.
 */
export async function checkKYC(currency: string): Promise<boolean> {
  if (!asksIdentity(currency)) return true
  const hasLeft = whileHere()
  const { page } = navigator
  const isKnown = await WalletRepository.checkKYC(currency.toUpperCase())
  if (isKnown || hasLeft()) return !hasLeft()
  if (navigator.page !== page) {
    KxToastWidget.showWarning('order_left')
    return false
  }
  const form = () => import('../identity/wallet/wallet_new_kyc_page.vue')
  const isDone = await navigator.to<boolean>(form, { currency: currency.toUpperCase() })
  if (hasLeft()) return false
  if (!isDone) KxToastWidget.showError('wallet_kyc_required')
  return !!isDone
}
