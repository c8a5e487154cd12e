import type { JackpotWinningBean } from '@/api/jackpot/jackpot_winning_bean'
import { EventBusUtils } from '@/kernel/event_bus'
import { reportError } from '@/kernel/logger'
import { type Layer, navigator } from '@/kernel/navigator'
import { askToLogIn } from '@/page/account/session/log_in'
import { withoutValues } from '@/page/web/page_address'
import { session } from '@/session/session'
import { forPlayer, OF_THE_APP, publicLink, type SharedPrize, sharedQuery, site } from './share_links'

declare module '@/kernel/event_bus' {
  interface Events {
    /** The player has finished with a prize, so the next one can be shown. */
    showOtherWinningDialog: NoData
  }
}

/**
 * The pages of the website where players share prizes, and friends help them. Only these pages get the player's token.
 * A "#" is not allowed, because a browser would pass on the token behind it when the page redirects.
 */
const SHARED = /^\/(jackpot-(attached|invited|game-share)|turntable-help)(\?[^#]*)?$/
/** How long the game waits after a prize before it shows the next one. */
const REST = 3000

/** The page that a link has opened most recently. While it is on top, a second tap on the link does nothing. */
let followed: { link: string; layer: Layer } | null = null

/** Opens a page of the website for shared prizes. If `path` is empty, `query` begins with the path. */
function open(path: string, query: string, about = '') {
  return navigator.to(() => import('@/page/web/kx_event_web/kx_event_web_page.vue'), {
    url: site() + path + query + forPlayer(about),
    shareUrl: publicLink(query),
  })
}

/** Opens the pages of the website where players share prizes, and friends help them. */
export class JackpotShareManager {
  /** Opens the page for a link from outside the app; guests must log in first. `link` is a path with a query. */
  static jackpotOpenApp(link: string) {
    if (!session.site.showDomain || !SHARED.test(link)) return
    if (!session.isLoggedIn)
      return void askToLogIn().then((isPlayer) => isPlayer && JackpotShareManager.jackpotOpenApp(link))
    if (followed?.link === link && navigator.top === followed.layer) return
    followed?.layer.close()
    const { layer } = open('', `${withoutValues(link, OF_THE_APP)}&now=${Date.now()}`)
    followed = { link, layer }
  }

  /** Opens the page where the player shares a prize that he has won. */
  static attachedShare(prize: SharedPrize) {
    open('/jackpot-attached', sharedQuery(prize))
  }

  /** Opens the page where the player passes on another player's prize. */
  static invitedShare(prize: SharedPrize, inviteCode: string) {
    open('/jackpot-invited', sharedQuery(prize), `&c=${inviteCode}`)
  }

  /** Lets the player share a prize that he has claimed in a game. After that, the game can show the next prize. */
  static async gameShare(win: JackpotWinningBean, isGame: boolean) {
    try {
      await (await import('./game_share')).shareWin(win, isGame)
    } catch (error) {
      reportError(error)
    }
    setTimeout(() => EventBusUtils.fire('showOtherWinningDialog'), REST)
  }
}
