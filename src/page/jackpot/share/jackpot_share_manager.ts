import type { JackpotWinningBean } from '@/api/jackpot/jackpot_winning_bean'
import { EventBusUtils } from '@/kernel/event_bus'
import { reportError } from '@/kernel/logger'
import { type Layer, navigator } from '@/kernel/navigator'
import { loggedIn } from '@/page/account/session/log_in'
import { withoutValues } from '@/page/web/page_address'
import { session } from '@/session/session'
import { forPlayer, OF_THE_APP, publicLink, type SharedPrize, sharedQuery, site } from './share_links'

declare module '@/kernel/event_bus' {
  interface Events {
    /** A prize has been dealt with: the next one may show. */
    showOtherWinningDialog: NoData
  }
}

/**
 * The pages of the site where prizes are shared, and others help. The player's token goes to no other; behind a "#" it
 * would go on to wherever such a page leads.
 */
const SHARED = /^\/(jackpot-(attached|invited|game-share)|turntable-help)(\?[^#]*)?$/
/** Between a prize and the next one. */
const REST = 3000

/** What a link has opened. Players tap again while a page loads, and messengers hand over one tap twice. */
let followed: { link: string; layer: Layer } | null = null

/** Opens a page of the site that shares a prize. `query` begins with the path when `path` is empty. */
function open(path: string, query: string, about = '') {
  return navigator.to(() => import('@/page/web/kx_event_web/kx_event_web_page.vue'), {
    url: site() + path + query + forPlayer(about),
    shareUrl: publicLink(query),
  })
}

/** The ways into the site's pages where prizes are shared, and others help. */
export class JackpotShareManager {
  /** Follows a link into the app, once the player is logged in. `link` is a path and query of the site. */
  static jackpotOpenApp(link: string) {
    if (!session.site.showDomain || !SHARED.test(link)) return
    if (!session.isLoggedIn)
      return void loggedIn().then((isPlayer) => isPlayer && JackpotShareManager.jackpotOpenApp(link))
    if (followed?.link === link && navigator.top === followed.layer) return
    followed?.layer.close()
    const { layer } = open('', `${withoutValues(link, OF_THE_APP)}&now=${Date.now()}`)
    followed = { link, layer }
  }

  /** Shares a prize of the player's. */
  static attachedShare(prize: SharedPrize) {
    open('/jackpot-attached', sharedQuery(prize))
  }

  /** Spreads another player's prize. */
  static invitedShare(prize: SharedPrize, inviteCode: string) {
    open('/jackpot-invited', sharedQuery(prize), `&c=${inviteCode}`)
  }

  /** Follows a prize that was claimed in a game. However that ends, the game may show the next one. */
  static async gameShare(win: JackpotWinningBean, isGame: boolean) {
    try {
      await (await import('./game_share')).shareWin(win, isGame)
    } catch (error) {
      reportError(error)
    }
    setTimeout(() => EventBusUtils.fire('showOtherWinningDialog'), REST)
  }
}
