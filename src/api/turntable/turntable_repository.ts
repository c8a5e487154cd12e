import { BonusRepository } from '@/api/bonus/bonus_repository'
import { reportError } from '@/kernel/logger'
import type { Id } from '@/kernel/record'
import { isAfter } from '@/kernel/server_time'
import { dataFrom, callApi } from '@/network/call_api'
import { HttpService } from '@/network/http_service'
import { type Attempt, attempt } from '@/network/attempt'
import { NetworkErrorType } from '@/network/response'
import { session } from '@/session/session'
import { TurntableInfo } from './turntable_info'
import { HelpersBean, LotteryRecordsBean, TurntaleRecordEntity } from './turntable_records'

const path = (name: string) => `/api/web/activityCenter/${name}`
const post = (name: string, data?: unknown) => HttpService.to.httpClient.post(path(name), { data })

/** The first hundred rows of a player's activity; nobody asks for more. */
const rowsOf = (taskId: Id, taskConfigId: Id) => ({
  data: { current: 1, size: 100, taskId, taskConfigId },
})

export interface Paid {
  amount: string
  currency: string
}

export class TurntableRepository {
  /** The answer as it came: with code 0 its "data" is a `TurntableInfo`. */
  static freeSpinShowInfo = () => post('freeSpinShowInfo')

  static async activity() {
    return TurntableInfo.fromJson(dataFrom(await TurntableRepository.freeSpinShowInfo()))
  }

  /** Keeps for a player what he won before he had logged in; tells whether the server has taken it. */
  static async firstRandom(taskPushId: Id, bonus: string) {
    return (await post('firstRandom', { taskPushId, bonus })).code === 0
  }

  /** The answer as it came: with code 0 its "data" is a `FreeSpinData`. 10140014 asks to load the activity anew. */
  static freeSpinLottery = (taskId: string) => post('freeSpinLottery', { taskPushId: taskId })

  /** Tells that the easy cash-out was shown. Nobody waits for the answer. */
  static modifyEasyStatus = (taskPushId: Id) =>
    void post('modifyEasyStatus', { taskPushId }).catch(reportError)

  static async queryHelpers(taskId: Id, taskConfigId: Id) {
    return HelpersBean.fromJson(await callApi(path('queryHelpers'), rowsOf(taskId, taskConfigId)))
  }

  static async queryLotteryRecords(taskId: Id, taskConfigId: Id) {
    return LotteryRecordsBean.fromJson(
      await callApi(path('queryLotteryRecords'), rowsOf(taskId, taskConfigId)),
    )
  }

  /** The answer as it came. The message of code 10200016 is when cashing out is possible again, in milliseconds. */
  static receiveBonus = (rewardDetailIdList: string[], playerId: string) =>
    BonusRepository.receiveBonus(rewardDetailIdList, playerId)

  /** Pays the wheel's amount out. `onDone` is called with what came into which wallet. */
  static cashOut(
    {
      bonusAmount,
      rewardCurrency,
      rewardDetailId,
    }: Pick<TurntableInfo, 'bonusAmount' | 'rewardCurrency' | 'rewardDetailId'>,
    { onDone, onRefused }: { onDone: (paid: Paid) => unknown } & Pick<Attempt, 'onRefused'>,
  ) {
    let paid: Paid = { amount: bonusAmount, currency: rewardCurrency }
    return attempt({
      key: `cash out ${rewardDetailId}`,
      async send() {
        if (!rewardDetailId) throw NetworkErrorType.dataError.toException()
        dataFrom(await TurntableRepository.receiveBonus([rewardDetailId], String(session.user.id)), true)
      },
      // Often in another currency than that of the wheel.
      async isDone(since) {
        const { records } = await TurntableRepository.fetchFreeSpinRecord(1)
        const record = records?.find(({ cashTimestamp }) => isAfter(cashTimestamp ?? 0, since))
        if (record)
          paid = { amount: record.amount ?? bonusAmount, currency: record.currency ?? rewardCurrency }
        return !!record
      },
      looksAfterYes: true,
      onDone: () => onDone(paid),
      onRefused,
    })
  }

  /** The player's cash-outs. */
  static async fetchFreeSpinRecord(current: number) {
    return TurntaleRecordEntity.fromJson(
      await callApi(path('freeSpinRecord'), { data: { current, size: 20 } }, {}),
    )
  }
}
