import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'
import { isOnSite } from '../page_address'

let stopWaiting = () => {}

/** Shows the jackpot that a link shares, once the player is logged in. `query` is a path and query of the site. */
export function jackpotOpenApp(query: string) {
  const { showDomain } = session.site
  if (!isOnSite(showDomain + query)) return
  stopWaiting()
  if (!session.isLoggedIn) {
    stopWaiting = EventBusUtils.listen({ login: () => jackpotOpenApp(query) })
    return void navigator.toNamed('/login')
  }
  const shared = `${query}&now=${Date.now()}`
  const language = KxSharedPrefsUtil.getString('language') ?? 'null'
  const inviteCode = locator.find('UserService').getInviteCode()
  navigator.to(() => import('./kx_event_web_page.vue'), {
    url: `${showDomain}${shared}&lang=${language}&app=1&isLogin=true&token=${session.user.token}`,
    shareUrl: `${showDomain}/web/static/share/jackpot_share_info${shared.replaceAll('&', '/')}/c=${inviteCode}`,
  })
}
