import { computed, getCurrentInstance } from 'vue'
import { HomeGameBean } from '@/api/lobby/home_game_bean'
import type { GameContentList, GameList } from '@/api/lobby/operation_config'
import { ReportEvent } from '@/api/report/report_event'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import {
  collect,
  openGame,
  showInstructions,
  showWhole,
  type tapType,
  tryDemo,
} from '@/page/lobby/tiles/game_taps'
import { GamesCacheModel } from '@/page/lobby/tiles/games_cache_model'
import { session } from '@/session/session'

/** Converts a promoted game to the record that game tiles need. */
export const gameOf = (entry: GameContentList | GameList) => HomeGameBean.fromJson(entry.toJson())

export const reportPlay = (game: { baseId: number | null }) =>
  void ReportEvent.submit('into_game_play_click', { arg: { page: 'casion', game_id: String(game.baseId) } })

/** Handles taps on a promoted game. As in the lobby, the first tap shows its buttons, the second hides them. */
export function usePromotedGame(game: () => HomeGameBean) {
  const { proxy } = getCurrentInstance()!
  const home = locator.find('HomeController')
  const key = computed(() => `kx_ad_${game().baseId ?? 0}`)
  const isOpen = computed(() => home.filterBaseId === key.value)
  const close = () => (home.filterBaseId = '')

  const taps: Record<tapType, () => void> = {
    none() {
      if (isOpen.value) return close()
      if (game().status === 2) return
      home.filterBaseId = key.value
      showWhole(proxy!.$el as Element)
    },
    play() {
      close()
      if (session.isLoggedIn) {
        reportPlay(game())
        return void openGame(game(), { isDemo: false })
      }
      // Puts the game among the recent games, where the guest finds it after the login.
      void GamesCacheModel.setGameBeanHistoryData(game())
      navigator.toNamed('/login')
    },
    demo() {
      close()
      tryDemo(game())
    },
    remark: () => showInstructions(game()),
    collect: () => void collect(game()),
  }
  return { isOpen, tap: (kind: tapType) => taps[kind]() }
}
