import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { session } from '@/session/session'

/** Sends a guest to the login page and tells him why; tells whether there is a player. */
export function hasPlayer(): boolean {
  if (session.isLoggedIn) return true
  navigator.toNamed('/login')
  setTimeout(() => KxToastWidget.showPrompt('Register and log in to lock the bonus and get 1 free spin'), 500)
  return false
}

/** Where a player invites friends, each of whom brings a spin. */
export function openSharePage() {
  if (hasPlayer()) navigator.to(() => import('./share/turntable_share_page.vue'))
}
