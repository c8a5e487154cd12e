import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { whenLoggedIn } from '@/page/account/session/log_in'
import { session } from '@/session/session'

/** The pages that share a jackpot. The player's token goes to no other. */
const SHARED = /^\/jackpot-(attached|invited|game-share)(\?|$)/

let stopWaiting = () => {}

/** Shows the jackpot that a link shares, once the player is logged in. `query` is a path and query of the site. */
export function jackpotOpenApp(query: string) {
  const { showDomain } = session.site
  if (!showDomain || !SHARED.test(query)) return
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
