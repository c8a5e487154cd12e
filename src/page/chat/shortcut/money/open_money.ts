import { navigator } from '@/kernel/navigator'
import { session } from '@/session/session'

/** Opens the form that gives money to one player, or to many (`isRain`). Guests get the login page instead. */
function open(channelId: number, gift: { isRain: boolean; userName?: string }) {
  if (!session.isLoggedIn) navigator.toNamed('/login')
  else navigator.to(() => import('./chat_shortcut_money_tip_page.vue'), { channelId, ...gift })
}

/** Opens the form that gives money to one player. */
export const openGiveTip = (channelId: number, userName = '') => open(channelId, { isRain: false, userName })

/** Opens the form that shares money among the players of a chat room. */
export const openMoneyRain = (channelId: number) => open(channelId, { isRain: true })
