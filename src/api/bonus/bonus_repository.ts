import { GameListBean } from '@/api/lobby/home_game_bean'
import { list, map, type Id, of } from '@/kernel/record'
import { dataOf, rowsOf } from '@/network/data_of'
import { HttpService } from '@/network/http_service'
import { BonusDetailBean, BonusNoticeBean, BonusTaskBean, Language } from './bonus_beans'

const path = (name: string) => `/api/web/activityCenter/${name}`

/** Reads the texts of all tasks; the result gives those of one, language by language. */
function languagesIn(json: unknown) {
  const texts = map(json, 'taskIdAndLanguageDetailListMap') ?? {}
  return (taskId: Id | null) =>
    String(taskId) in texts ? (list(of(Language))(texts[String(taskId)], 'languages') ?? []) : null
}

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
    const textsOf = languagesIn(texts)
    const tasks = list(of(BonusTaskBean))(detailList, 'detailList') ?? []
    for (const task of tasks) {
      const languages = textsOf(task.taskId) ?? []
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

  /** A page of the claimed bonuses, the newest first. */
  static async getBonusList(about: {
    current: number
    size: number
    tagType?: string
    beginTime?: string
    endTime?: string
  }): Promise<BonusDetailBean[]> {
    const { records, taskIdAndLanguageDetailListMap: texts } = await dataOf(path('bonusList'), {
      data: about,
    })
    const textsOf = languagesIn(texts)
    const bonuses = rowsOf(BonusDetailBean, records)
    for (const bonus of bonuses) {
      const languages = textsOf(bonus.taskId)
      if (languages) bonus.taskName = languages[0]?.title ?? ''
    }
    return bonuses
  }

  /** Whether a reward has been paid out: it waits no longer, and a bonus like it stands among the claimed ones. */
  static async isReceived(rewardId: string, like: { taskType: number; currency: string; bonus: number }) {
    const waiting = await BonusRepository.activityTaskList('en')
    if (waiting.some(({ rewardDetailIdList }) => rewardDetailIdList?.includes(rewardId))) return false
    const claimed = await BonusRepository.getBonusList({ current: 1, size: 20 })
    return claimed.some(
      ({ taskType, currency, bonus }) =>
        taskType === like.taskType && currency === like.currency && Number(bonus) === like.bonus,
    )
  }
}
