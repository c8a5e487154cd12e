import { GameRepository } from '@/api/game/game_repository'
import { Controller } from '@/kernel/controller'
import { logger, LogLevel } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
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
  /** The instructions for the game. If this is empty, the menu has no tab for them. */
  remarkHtml = ''

  private _isLoaded = false
  private _lacksRemark = false

  constructor(private readonly _game: GameController) {
    super()
    this.ranking = this.part(new GameRanking(_game))
    this.related = this.part(new RelatedGames(_game))
  }

  /** In pixels on a screen that is 375 pixels wide. Other screens scale it. */
  get menuHeight() {
    if (this.menuTab === 'One') return 536
    if (this.menuTab === 'Two') return this.related.relatedGames.length > 3 ? 536 : 386
    const rows = this.ranking.rankList.length
    return rows ? 55 * rows + 176 : 335
  }

  /** Loads the content of the tabs one after the other, so that the game itself isn't slowed down. */
  async load() {
    if (this._isLoaded || !this._game.gameId) return
    this._isLoaded = true
    await this.ranking.getRankingData()
    await this.getGameRemark()
    await this.related.getRecommendData()
  }

  async getGameRemark() {
    this._lacksRemark = false
    try {
      this.remarkHtml = await GameRepository.getGameRemark(this._game.gameId)
    } catch (error) {
      this._lacksRemark = true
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
