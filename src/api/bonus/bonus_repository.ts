import { GameListBean } from '@/api/lobby/home_game_bean'
import { list, map, type Id, of } from '@/kernel/record'
import { dataOf } from '@/network/data_of'
import { HttpService } from '@/network/http_service'
import { BonusNoticeBean, BonusTaskBean, Language } from './bonus_beans'

const path = (name: string) => `/api/web/activityCenter/${name}`

/** The server calls of the bonus centre. */
export class BonusRepository {
  static async getNewAndRedPoint() {
    return BonusNoticeBean.fromJson(await dataOf(path('getNewAndRedPoint'), { data: {} }))
  }

  /** The tasks, each with its title in the player's language or in the first one that it has. */
  static async activityTaskList(language: string): Promise<BonusTaskBean[]> {
    const { detailList, taskIdAndLanguageDetailListMap: texts } = await dataOf(path('activityTaskList'), {
      data: {},
    })
    const textsOf = map(texts, 'taskIdAndLanguageDetailListMap') ?? {}
    const tasks = list(of(BonusTaskBean))(detailList, 'detailList') ?? []
    for (const task of tasks) {
      const languages = list(of(Language))(textsOf[String(task.taskId)], 'languages') ?? []
      const own = languages.find((entry) => entry.language === language)
      task.title = (own ?? languages[0])?.title ?? ''
    }
    return tasks
  }

  /** Tells that the player has seen these tasks. */
  static async viewActivityTask(idList: Id[], playerId: string) {
    await dataOf(path('viewActivityTask'), { data: { idList, playerId } }, null)
  }

  /** The first-deposit bonus, as it comes. */
  static async getPlayerFirstChargeRebateTask(): Promise<Record<string, unknown>> {
    return dataOf(path('getPlayerFirstChargeRebateTask'), { data: {} })
  }

  static async getTaskGameByGameIds(taskId: string, gameIds: Id[], page: number) {
    const data = { id: taskId, current: page, size: 20, gameIds }
    return GameListBean.fromJson(await dataOf(path('getGameByGameIds'), { data }))
  }

  /** The answer as it came: code 0 when the rewards were paid out. */
  static receiveBonus(rewardDetailIdList: string[], playerId: string) {
    return HttpService.to.httpClient.post(path('receiveBonus'), { data: { rewardDetailIdList, playerId } })
  }
}
