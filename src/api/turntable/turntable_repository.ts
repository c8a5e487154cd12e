import { BonusRepository } from '@/api/bonus/bonus_repository'
import { reportError } from '@/kernel/logger'
import type { Id } from '@/kernel/record'
import { dataIn, dataOf } from '@/network/data_of'
import { Doubts } from '@/network/doubts'
import { HttpService } from '@/network/http_service'
import { type Order, place, type Trace } from '@/network/orders'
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

const cashOutOf = (rewardDetailId: string) => `cash out ${rewardDetailId}`

export interface Paid {
  amount: string
  currency: string
}

export class TurntableRepository {
  /** The answer as it came: with code 0 its "data" is a `TurntableInfo`. */
  static freeSpinShowInfo = () => post('freeSpinShowInfo')

  static async activity() {
    return TurntableInfo.fromJson(dataIn(await TurntableRepository.freeSpinShowInfo()))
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
    return HelpersBean.fromJson(await dataOf(path('queryHelpers'), rowsOf(taskId, taskConfigId)))
  }

  static async queryLotteryRecords(taskId: Id, taskConfigId: Id) {
    return LotteryRecordsBean.fromJson(
      await dataOf(path('queryLotteryRecords'), rowsOf(taskId, taskConfigId)),
    )
  }

  /** The answer as it came. The message of code 10200016 is when cashing out is possible again, in milliseconds. */
  static receiveBonus = (rewardDetailIdList: string[], playerId: string) =>
    BonusRepository.receiveBonus(rewardDetailIdList, playerId)

  /** Whether the player has claimed it here, and doesn't know how that ended. The wheel may be the next one by now. */
  static isCashingOut = (rewardDetailId = '') => !!new Doubts().of(cashOutOf(rewardDetailId))

  /** Pays the wheel's amount out. `done` hears what has come into which wallet. */
  static cashOut(
    {
      bonusAmount,
      rewardCurrency,
      rewardDetailId,
    }: Pick<TurntableInfo, 'bonusAmount' | 'rewardCurrency' | 'rewardDetailId'>,
    { done, refused }: Pick<Order<Paid>, 'done' | 'refused'>,
  ) {
    // Often in another currency than that of the wheel.
    const look = async (): Promise<Trace<Paid>[]> => {
      const { records } = await TurntableRepository.fetchFreeSpinRecord(1)
      return (records ?? []).map(({ cashTimestamp, amount, currency }) => ({
        key: cashTimestamp,
        time: cashTimestamp ?? 0,
        result: { amount: amount ?? bonusAmount, currency: currency ?? rewardCurrency },
      }))
    }
    return place<Paid>({
      wish: cashOutOf(rewardDetailId),
      async prepare() {
        if (!rewardDetailId) throw NetworkErrorType.dataError.toException()
        return true
      },
      async send(booked) {
        dataIn(await TurntableRepository.receiveBonus([rewardDetailId], String(session.user.id)), true)
        return (await booked()) ?? { amount: bonusAmount, currency: rewardCurrency }
      },
      look,
      repeats: 'once',
      done,
      refused,
    })
  }

  /** The player's cash-outs. */
  static async fetchFreeSpinRecord(current: number) {
    return TurntaleRecordEntity.fromJson(
      await dataOf(path('freeSpinRecord'), { data: { current, size: 20 } }, {}),
    )
  }
}
