import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { session } from '@/session/session'

/** Returns whether the player is logged in. If not, opens the login page and shows why. */
export function requireLogin(): boolean {
  if (session.isLoggedIn) return true
  navigator.toNamed('/login')
  setTimeout(() => KxToastWidget.showPrompt('Register and log in to lock the bonus and get 1 free spin'), 500)
  return false
}

/** Opens the page where the player invites friends, each of whom brings him a spin. */
export function openSharePage() {
  if (requireLogin()) navigator.to(() => import('./share/turntable_share_page.vue'))
}
