import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { loggedIn } from '@/page/account/session/log_in'
import { session } from '@/session/session'
import type { GameState } from './game_state'

/** Ends when the player has left the game. A guest logs in first, unless it is a demo. */
export async function toGame(slug: string | null | undefined, isDemo: boolean) {
  if (!isDemo && !session.isLoggedIn && !(await loggedIn())) return
  await navigator.toNamed('/game', {
    slug: slug ?? '',
    rand: String(Math.floor(Math.random() * 100)),
    isDemo,
  })
}

/** Tells whether a game may open from where another one, `now`, is open. The demo of a game isn't the game. */
export async function mayOpen({ baseId }: Pick<HomeGameBean, 'baseId'>, isDemo: boolean, now?: GameState) {
  if (now?.gameDetail.baseId !== (baseId ?? 0) || now.isDemo !== isDemo) return isDemo || loggedIn()
  KxToastWidget.showWarning('casino_game_opening')
  return false
}
