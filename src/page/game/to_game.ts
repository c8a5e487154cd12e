import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { askToLogIn } from '@/page/account/session/log_in'
import { session } from '@/session/session'
import type { GameState } from './game_state'

/** Opens a game, and resolves when the player has left it. Guests must log in first, except for a demo. */
export async function toGame(slug: string | null | undefined, isDemo: boolean) {
  if (!isDemo && !session.isLoggedIn && !(await askToLogIn())) return
  await navigator.toNamed('/game', {
    slug: slug ?? '',
    rand: String(Math.floor(Math.random() * 100)),
    isDemo,
  })
}

/** Resolves to whether a game may open. `false`: it is open already (`now`), or a guest doesn't want to log in. */
export async function mayOpen({ baseId }: Pick<HomeGameBean, 'baseId'>, isDemo: boolean, now?: GameState) {
  if (now?.gameDetail.baseId !== (baseId ?? 0) || now.isDemo !== isDemo) return isDemo || askToLogIn()
  KxToastWidget.showWarning('casino_game_opening')
  return false
}
