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

/** The request for the first 100 rows, which is all that the pages show. */
const firstRows = (taskId: Id, taskConfigId: Id) => ({
  data: { current: 1, size: 100, taskId, taskConfigId },
})

export interface Paid {
  amount: string
  currency: string
}

export class TurntableRepository {
  /** Loads the player's prize wheel. Returns the whole response: with code 0, its data is a `TurntableInfo`. */
  static freeSpinShowInfo = () => post('freeSpinShowInfo')

  static async activity() {
    return TurntableInfo.fromJson(dataFrom(await TurntableRepository.freeSpinShowInfo()))
  }

  /** Credits the player with an amount that he won as a guest. Returns whether the server accepted that. */
  static async firstRandom(taskPushId: Id, bonus: string) {
    return (await post('firstRandom', { taskPushId, bonus })).code === 0
  }

  /**
   * Spins the wheel. Returns the whole response: with code 0, its data is a `FreeSpinData`. After `AnswerCode.noSpins`,
   * the wheel must be reloaded.
   */
  static freeSpinLottery = (taskId: string) => post('freeSpinLottery', { taskPushId: taskId })

  /** Reports in the background that the page "easy cash-out" was shown. */
  static modifyEasyStatus = (taskPushId: Id) =>
    void post('modifyEasyStatus', { taskPushId }).catch(reportError)

  static async queryHelpers(taskId: Id, taskConfigId: Id) {
    return HelpersBean.fromJson(await callApi(path('queryHelpers'), firstRows(taskId, taskConfigId)))
  }

  static async queryLotteryRecords(taskId: Id, taskConfigId: Id) {
    return LotteryRecordsBean.fromJson(
      await callApi(path('queryLotteryRecords'), firstRows(taskId, taskConfigId)),
    )
  }

  /**
   * Claims the amount won. Returns the whole response: with the code `cashOutTooEarly`, its message is the time from which the
   * player can cash out again, in milliseconds.
   */
  static receiveBonus = (rewardDetailIdList: string[], playerId: string) =>
    BonusRepository.receiveBonus(rewardDetailIdList, playerId)

  /** Pays out the amount won at the wheel. `onDone` is called with the amount and currency that the player got. */
  static cashOut(
    {
      bonusAmount,
      rewardCurrency,
      rewardDetailId,
      taskPushId,
    }: Pick<TurntableInfo, 'bonusAmount' | 'rewardCurrency' | 'rewardDetailId' | 'taskPushId'>,
    { onDone, onRefused }: { onDone: (paid: Paid) => unknown } & Pick<Attempt, 'onRefused'>,
  ) {
    let paid: Paid = { amount: bonusAmount, currency: rewardCurrency }
    return attempt({
      key: `cash out ${rewardDetailId}`,
      async send() {
        if (!rewardDetailId) throw NetworkErrorType.dataError.toException()
        dataFrom(await TurntableRepository.receiveBonus([rewardDetailId], String(session.user.id)), true)
      },
      // Looks for the payout of this round. The paid amount is read from its record, because the currency often differs
      // from the wheel's.
      async isDone(since) {
        const { records } = await TurntableRepository.fetchFreeSpinRecord(1)
        const record = records?.find(
          ({ taskId, cashTimestamp }) => taskId === String(taskPushId) && isAfter(cashTimestamp ?? 0, since),
        )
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
