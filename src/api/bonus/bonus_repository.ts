import { GameListBean } from '@/api/lobby/home_game_bean'
import { recordMoment } from '@/common/dates/date_texts'
import { list, map, type Id, of, text } from '@/kernel/record'
import { isAfter } from '@/kernel/server_time'
import { callApi, rowsOf } from '@/network/call_api'
import { HttpService } from '@/network/http_service'
import { BonusCashbackDetail, BonusNoticeBean, BonusTaskBean, Language } from './bonus_beans'
import { BonusDetailBean } from './bonus_detail_bean'
import { BonusDepositDataBean } from './deposit_bonus_beans'

const path = (name: string) => `/api/web/activityCenter/${name}`

/** Returns a function that finds the texts of a task by the task's id. */
function textsIn({ taskIdAndLanguageDetailListMap: texts }: Record<string, unknown>) {
  const all = map(texts, 'taskIdAndLanguageDetailListMap') ?? {}
  return (taskId: Id | null) => list(of(Language))(all[String(taskId)], 'languages')
}

interface BonusListRequest {
  current: number
  size: number
  tagType?: string
  beginTime?: string
  endTime?: string
}

/** The fields by which the bonus records name a task. Those that are absent aren't compared. */
export interface PaidTask {
  taskType: number
  /** The id of the operator's settings for the task. */
  taskId?: Id | null
  /** The id of the player's own task, which no other bonus has. */
  taskPushId?: Id | null
}

/** The server calls of the bonus centre. */
export class BonusRepository {
  static async getNewAndRedPoint() {
    return BonusNoticeBean.fromJson(await callApi(path('getNewAndRedPoint'), { data: {} }))
  }

  /** The bonus tasks, with titles in `language`, or else in the first language available. */
  static async activityTaskList(language: string): Promise<BonusTaskBean[]> {
    const data = await callApi(path('activityTaskList'), { data: {} })
    const textsOf = textsIn(data)
    const tasks = list(of(BonusTaskBean))(data.detailList, 'detailList') ?? []
    for (const task of tasks) {
      const languages = textsOf(task.taskId) ?? []
      const own = languages.find((entry) => entry.language === language)
      task.title = (own ?? languages[0])?.title ?? ''
    }
    return tasks.filter(({ config }) => config)
  }

  /** Marks bonus tasks as seen by the player. */
  static async viewActivityTask(idList: (Id | string)[], playerId: string) {
    await callApi(path('viewActivityTask'), { data: { idList, playerId } }, null)
  }

  /** The bonus for the first deposit, as plain JSON. */
  static async getPlayerFirstChargeRebateTask(): Promise<Record<string, unknown>> {
    return callApi(path('getPlayerFirstChargeRebateTask'), { data: {} })
  }

  static async getTaskGameByGameIds(taskId: string, gameIds: Id[], page: number) {
    const data = { id: taskId, current: page, size: 20, gameIds }
    return GameListBean.fromJson(await callApi(path('getGameByGameIds'), { data }))
  }

  /** Claims rewards. Returns the whole response, whose code is 0 if they were paid out. */
  static receiveBonus(rewardDetailIdList: string[], playerId: string) {
    return HttpService.to.httpClient.post(path('receiveBonus'), { data: { rewardDetailIdList, playerId } })
  }

  /** Pays out a first-deposit bonus once the player has bet the required amount. */
  static async taskFinish(id: string) {
    await callApi(path('taskFinish'), { data: { id } }, null)
  }

  /** Cancels a first-deposit bonus for which the player hasn't bet enough yet. */
  static async cancelTask(id: string) {
    await callApi('/api//web/activityCenter/cancelTask', { data: { id } }, null)
  }

  /** Checks whether the player can get the bonus for depositing after a loss. Throws with the reason if he can't. */
  static async luckCompensationReceiveCheck() {
    await callApi(path('luckCompensationReceiveCheck'), { data: {} }, null)
  }

  /** Redeems a bonus code. Returns the amount that the player got, or `null` if the server doesn't report it. */
  static async redeemCode(redeemCode: string): Promise<{ amount: string; currency: string } | null> {
    const data = map(await callApi('/api/web/player/redeemCode', { data: { redeemCode } }, null), 'data')
    return data && { amount: String(data.amount), currency: text(data.currency, 'currency') ?? '' }
  }

  /** The bonuses that the player has received, the latest first. */
  static async getBonusList(data: BonusListRequest): Promise<BonusDetailBean[]> {
    const answer = await callApi(path('bonusList'), { data })
    const textsOf = textsIn(answer)
    const known = map(answer.taskIdAndLanguageDetailListMap, 'taskIdAndLanguageDetailListMap') ?? {}
    const records = rowsOf<BonusDetailBean>(BonusDetailBean, answer.records)
    for (const record of records)
      if (String(record.taskId) in known) record.taskName = textsOf(record.taskId)?.[0]?.title ?? ''
    return records
  }

  /** Returns the first bonus that the player has received for a task after the time `since` (by the server's clock). */
  static async paidSince(since: number, { taskType, taskId, taskPushId }: PaidTask) {
    const isSame = (id: Id | null, wanted?: Id | null) => !wanted || String(id) === String(wanted)
    const latest = await BonusRepository.getBonusList({ current: 1, size: 20 })
    return latest.findLast(
      (bonus) =>
        bonus.taskType === taskType &&
        isSame(bonus.taskId, taskId) &&
        isSame(bonus.taskPushId, taskPushId) &&
        isAfter(recordMoment(bonus.createTime), since),
    )
  }

  /** The cashback of a day (such as "2025-03-31") for each kind of games. */
  static async getCashBackDetailList(day: string): Promise<BonusCashbackDetail[]> {
    const answer = await callApi(path('cashBackDetailList'), { data: { beginDate: day, endDate: day } }, {})
    const names = map(answer.rebateTypeIdAndLanguageNameMap, 'rebateTypeIdAndLanguageNameMap') ?? {}
    const details = rowsOf<BonusCashbackDetail>(BonusCashbackDetail, answer.detailList ?? [])
    for (const detail of details) {
      const [first] = list(map)(names[String(detail.rebateTypeId)], 'names') ?? []
      if (first) detail.gameTypeName = text(first.name, 'name')
    }
    return details
  }

  /** The bonuses that the player can choose for a deposit, with titles in `language`. */
  static async listRechargeTasks(language: string): Promise<BonusDepositDataBean> {
    const data = await callApi(path('listRechargeTasks'), { data: {} })
    const textsOf = textsIn(data)
    const offers = BonusDepositDataBean.fromJson(data)
    for (const offer of offers.detailList)
      offer.title = textsOf(offer.taskId)?.find((entry) => entry.language === language)?.title ?? ''
    return offers
  }

  /**
   * Chooses the bonus for the player's next crypto deposits. For other deposits, the deposit request itself contains
   * the bonus.
   */
  static async relateRechargeTask(taskPushId: string, playerId: Id, withoutBonus: boolean) {
    await callApi(path('relateRechargeTask'), { data: { playerId, taskPushId, withoutBonus } }, null)
  }

  static async getTagSlugBase(tagSlugs: string[]): Promise<string[]> {
    const queryParameters = { tagSlugs: tagSlugs.join() }
    const tags = list(map)(await callApi('/api/web/game/getTagSlugBase', { queryParameters }), 'data') ?? []
    return tags.flatMap(({ nameList }) => text(list(map)(nameList, 'nameList')?.[0]?.name, 'name') ?? [])
  }
}
