import { GameRepository } from '@/api/game/game_repository'
import { Controller } from '@/kernel/controller'
import { logger, LogLevel } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { CONTENT_LIMIT } from '@/network/attempt'
import type { GameController } from '../game_controller'
import { GameRanking } from './game_ranking'
import { RelatedGames } from './related_games'

/** The tabs of the menu, in this order: ranking, instructions, related games. */
export type MenuTab = 'Zero' | 'One' | 'Two'

const DOT = 'showRedCount'

/** The menu that slides down over a game, with a ranking of wins, instructions, and related games. */
export class GameMenu extends Controller {
  readonly ranking: GameRanking
  readonly related: RelatedGames
  isShowMenu = false
  menuTab: MenuTab = 'Zero'
  /** Shows a red dot on the button that opens the menu. */
  showRedCount = false
  /** The instructions for the game; `null` until they have loaded. If they are empty, the menu has no tab for them. */
  remarkHtml: string | null = null

  private _isLoaded = false
  private _lacksRemark = true

  constructor(private readonly _game: GameController) {
    super()
    this.ranking = this.part(new GameRanking(_game))
    this.related = this.part(new RelatedGames(_game))
  }

  /**
   * In pixels on a screen that is 375 pixels wide. Other screens scale it. While a list loads, the menu is as high as with
   * a full one, so that the button below doesn't move away from under the player's finger.
   */
  get menuHeight() {
    const { ranking, related } = this
    if (this.menuTab === 'One') return 536
    if (this.menuTab === 'Two')
      return (related.relatedGames.length || (related.isRelatedLoading ? 6 : 0)) > 3 ? 536 : 386
    const rows = ranking.rankList.length || (ranking.isRankLoading ? 10 : 0)
    return rows ? 55 * rows + 176 : 335
  }

  /** Loads the content of the tabs one after the other, so that the game itself isn't slowed down. */
  async load() {
    if (this._isLoaded || !this._game.gameId) return
    this._isLoaded = true
    // The menu's tabs wait for the instructions, but not for long.
    this.after(CONTENT_LIMIT, () => (this.remarkHtml ??= ''))
    if (this._lacksRemark) await this.getGameRemark()
    await this.ranking.getRankingData()
    await this.related.getRecommendData()
  }

  async getGameRemark() {
    this._lacksRemark = false
    try {
      this.remarkHtml = await GameRepository.getGameRemark(this._game.gameId)
    } catch (error) {
      this._lacksRemark = true
      this.remarkHtml ??= ''
      logger.log(LogLevel.w, `The game's instructions did not come: ${String(error)}`)
    }
  }

  /** Shows the red dot, unless the player has opened the menu before. */
  getShowRedCount() {
    this.showRedCount = KxSharedPrefsUtil.getBool(DOT) ?? true
  }

  moreSeleted() {
    if (this.isShowMenu) return this.close()
    this.isShowMenu = true
    this.showRedCount = false
    void KxSharedPrefsUtil.setBool(DOT, false)
    if (this._lacksRemark) void this.getGameRemark()
    if (this.menuTab === 'Zero') void this.ranking.getRankingData()
    if (this.menuTab === 'Two') this.related.reset()
  }

  close() {
    this.isShowMenu = false
    this.related.searchController.blur()
  }

  selectTab(tab: MenuTab) {
    this.related.searchController.blur()
    this.menuTab = tab
    if (tab === 'Two') this.related.retry()
  }
}
