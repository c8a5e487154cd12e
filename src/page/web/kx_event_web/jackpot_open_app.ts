import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { whenLoggedIn } from '@/page/account/session/log_in'
import { session } from '@/session/session'
import { isOnSite } from '../page_address'

let stopWaiting = () => {}

/** Shows the jackpot that a link shares, once the player is logged in. `query` is a path and query of the site. */
export function jackpotOpenApp(query: string) {
  const { showDomain } = session.site
  if (!isOnSite(showDomain + query)) return
  stopWaiting()
  if (!session.isLoggedIn) return void (stopWaiting = whenLoggedIn(() => jackpotOpenApp(query)))
  const shared = `${query}&now=${Date.now()}`
  const language = KxSharedPrefsUtil.getString('language') ?? 'null'
  const inviteCode = locator.find('UserService').getInviteCode()
  navigator.to(() => import('./kx_event_web_page.vue'), {
    url: `${showDomain}${shared}&lang=${language}&app=1&isLogin=true&token=${session.user.token}`,
    shareUrl: `${showDomain}/web/static/share/jackpot_share_info${shared.replaceAll('&', '/')}/c=${inviteCode}`,
  })
}
