import { HomeGameBean } from '@/api/lobby/home_game_bean'
import { readJson, writeJson } from '@/kernel/json'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'

const HISTORY = 'game_bean_history'
const LONGEST = 18

/** Stores the games that were played on this phone. */
export class GamesCacheModel {
  /** Returns the stored games, the newest first. Unreadable ones are left out. */
  static async getGameBeanHistoryData(): Promise<HomeGameBean[]> {
    const stored = (await KxSharedPrefsUtil.getStringList(HISTORY)) ?? []
    return stored.flatMap((text) => {
      try {
        return [Object.assign(HomeGameBean.fromJson(readJson(text)), { isRecommend: false })]
      } catch {
        return []
      }
    })
  }

  static forget = () => KxSharedPrefsUtil.remove(HISTORY)

  /**
   * Stores a game as played, and puts it first in the lobby's recent games. If it was stored before, its
   * place in the stored list stays the same.
   */
  static async setGameBeanHistoryData(game: HomeGameBean) {
    const isOther = ({ baseId }: HomeGameBean) => baseId !== game.baseId
    const played = new HomeGameBean({ ...game, isRecommend: false })
    const home = locator.find('HomeController')
    if (home.recentGameList) home.recentGameList = [played, ...home.recentGameList.filter(isOther)]

    const history = await GamesCacheModel.getGameBeanHistoryData()
    if (history.every(isOther))
      await KxSharedPrefsUtil.setStringList(HISTORY, [played, ...history].slice(0, LONGEST).map(writeJson))
  }
}
