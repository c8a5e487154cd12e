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

/** The texts of each task, by its id. */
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

/** The server calls of the bonus centre. */
export class BonusRepository {
  static async getNewAndRedPoint() {
    return BonusNoticeBean.fromJson(await callApi(path('getNewAndRedPoint'), { data: {} }))
  }

  /** The tasks, each with its title in the player's language or in the first one that it has. */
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

  /** Tells that the player has seen these tasks. */
  static async viewActivityTask(idList: (Id | string)[], playerId: string) {
    await callApi(path('viewActivityTask'), { data: { idList, playerId } }, null)
  }

  /** The first-deposit bonus, as it comes. */
  static async getPlayerFirstChargeRebateTask(): Promise<Record<string, unknown>> {
    return callApi(path('getPlayerFirstChargeRebateTask'), { data: {} })
  }

  static async getTaskGameByGameIds(taskId: string, gameIds: Id[], page: number) {
    const data = { id: taskId, current: page, size: 20, gameIds }
    return GameListBean.fromJson(await callApi(path('getGameByGameIds'), { data }))
  }

  /** The answer as it came: code 0 when the rewards were paid out. */
  static receiveBonus(rewardDetailIdList: string[], playerId: string) {
    return HttpService.to.httpClient.post(path('receiveBonus'), { data: { rewardDetailIdList, playerId } })
  }

  /** Finishes a first-deposit bonus that has been played through, and pays it out. */
  static async taskFinish(id: string) {
    await callApi(path('taskFinish'), { data: { id } }, null)
  }

  /** Gives up a first-deposit bonus that is being played through. */
  static async cancelTask(id: string) {
    await callApi('/api//web/activityCenter/cancelTask', { data: { id } }, null)
  }

  /** Fails with the reason when the deposit offer after a loss cannot be taken. */
  static async luckCompensationReceiveCheck() {
    await callApi(path('luckCompensationReceiveCheck'), { data: {} }, null)
  }

  /** What a code was worth; `null` when the server does not tell. */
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

  /** What the player was first paid by a task, or by any of a kind, since a moment of the server's clock. */
  static async paidSince(since: number, task: { taskType: number; taskId?: Id | null }) {
    const isLike = ({ taskType, taskId }: BonusDetailBean) =>
      taskType === task.taskType && (!taskId || !task.taskId || String(taskId) === String(task.taskId))
    const latest = await BonusRepository.getBonusList({ current: 1, size: 20 })
    return latest.findLast((bonus) => isLike(bonus) && isAfter(recordMoment(bonus.createTime), since))
  }

  /** The cashback of a day, "2025-03-05", by kind of games. */
  static async getCashBackDetailList(day: string): Promise<BonusCashbackDetail[]> {
    const answer = await callApi(path('cashBackDetailList'), { data: { beginDate: day, endDate: day } })
    const names = map(answer.rebateTypeIdAndLanguageNameMap, 'rebateTypeIdAndLanguageNameMap') ?? {}
    const details = rowsOf<BonusCashbackDetail>(BonusCashbackDetail, answer.detailList)
    for (const detail of details) {
      const [first] = list(map)(names[String(detail.rebateTypeId)], 'names') ?? []
      if (first) detail.gameTypeName = text(first.name, 'name')
    }
    return details
  }

  /** The bonuses that a deposit can be tied to, each with its title in the player's language. */
  static async listRechargeTasks(language: string): Promise<BonusDepositDataBean> {
    const data = await callApi(path('listRechargeTasks'), { data: {} })
    const textsOf = textsIn(data)
    const offers = BonusDepositDataBean.fromJson(data)
    for (const offer of offers.detailList)
      offer.title = textsOf(offer.taskId)?.find((entry) => entry.language === language)?.title ?? ''
    return offers
  }

  /** Ties the next deposits of coins, which come without an order, to an offer. */
  static async relateRechargeTask(taskPushId: string, playerId: Id, withoutBonus: boolean) {
    await callApi(path('relateRechargeTask'), { data: { playerId, taskPushId, withoutBonus } }, null)
  }

  /** The names of these tags of games. */
  static async getTagSlugBase(tagSlugs: string[]): Promise<string[]> {
    const queryParameters = { tagSlugs: tagSlugs.join() }
    const tags = list(map)(await callApi('/api/web/game/getTagSlugBase', { queryParameters }), 'data') ?? []
    return tags.flatMap(({ nameList }) => text(list(map)(nameList, 'nameList')?.[0]?.name, 'name') ?? [])
  }
}
