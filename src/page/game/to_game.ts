import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { session } from '@/session/session'

/** Ends when the player has left the game. A guest logs in first, unless it is a demo. */
export async function toGame(slug: string | null | undefined, isDemo: boolean) {
  if (!isDemo && !session.isLoggedIn && !(await loggedIn())) return
  await navigator.toNamed('/game', {
    slug: slug ?? '',
    rand: String(Math.floor(Math.random() * 100)),
    isDemo,
  })
}

/** Asks a guest to log in, and tells whether there is a player then. */
export async function loggedIn() {
  if (!session.isLoggedIn) await navigator.toNamed('/login')
  return session.isLoggedIn
}

/** Tells whether a game may open from where another one, `nowBaseId`, is open. */
export async function mayOpen({ baseId }: Pick<HomeGameBean, 'baseId'>, isDemo: boolean, nowBaseId?: number) {
  if (nowBaseId !== (baseId ?? 0)) return isDemo || loggedIn()
  KxToastWidget.showWarning('casino_game_opening')
  return false
}
