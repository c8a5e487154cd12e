import { navigator } from '@/kernel/navigator'
import { session } from '@/session/session'

/** Money is given in the room that the player is in as he asks for the page. */
function open(channelId: number, gift: { isRain: boolean; userName?: string }) {
  if (!session.isLoggedIn) navigator.toNamed('/login')
  else navigator.to(() => import('./chat_shortcut_money_tip_page.vue'), { channelId, ...gift })
}

/** To one player. */
export const openGiveTip = (channelId: number, userName = '') => open(channelId, { isRain: false, userName })

/** Shared out among the players of the room. */
export const openMoneyRain = (channelId: number) => open(channelId, { isRain: true })
