import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'

/** Their payment service wants to know the player first. */
export const asksIdentity = (currency: string) => /^(eur|gbp)$/i.test(currency)

/** Whether money may move in a currency. A player who is not known yet is led to the form. */
export async function checkKYC(currency: string): Promise<boolean> {
  if (!asksIdentity(currency) || (await WalletRepository.checkKYC(currency.toUpperCase()))) return true
  const form = () => import('../identity/wallet/wallet_new_kyc_page.vue')
  if (await navigator.to<boolean>(form, { currency: currency.toUpperCase() })) return true
  KxToastWidget.showError('wallet_kyc_required')
  return false
}
