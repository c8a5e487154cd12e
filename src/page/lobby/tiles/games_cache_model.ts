import { HomeGameBean } from '@/api/lobby/home_game_bean'
import { readJson, writeJson } from '@/kernel/json'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'

const HISTORY = 'game_bean_history'
const LONGEST = 18

/** The games that were played on this phone. */
export class GamesCacheModel {
  /** The newest first. What cannot be read is left out. */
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

  /** Notes a game as played. One that was played before keeps its place here, but leads the recent games. */
  static async setGameBeanHistoryData(game: HomeGameBean) {
    const isOther = ({ baseId }: HomeGameBean) => baseId !== game.baseId
    const played = new HomeGameBean({ ...game, isRecommend: false })
    const home = locator.find('HomeController')
    home.recentGameList = [played, ...home.recentGameList.filter(isOther)]

    const history = await GamesCacheModel.getGameBeanHistoryData()
    if (history.every(isOther))
      await KxSharedPrefsUtil.setStringList(HISTORY, [played, ...history].slice(0, LONGEST).map(writeJson))
  }
}
