import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { AnswerCode } from '@/network/answer_code'
import { handleRefusal } from '@/network/call_api'
import { HttpService } from '@/network/http_service'
import { NotSuccessException, type ResponseModel } from '@/network/response'
import { AllDataBean } from './all_data_bean'
import { BonusRecordsBean, InviteBonusBean } from './bonus_bean'
import {
  CommissionBetAmountBean,
  CommissionBetCommissionBean,
  CommissionSummaryDataBean,
} from './commission_bean'
import { MyDataBean } from './my_data_bean'
import { SubordinateDataBean } from './subordinate_data_bean'

type Json = Record<string, unknown>
type Failure = (answer: ResponseModel) => NotSuccessException

/** Here an answer counts by what it holds, whatever its code. */
async function held(path: string, data: Json, failure: Failure = NotSuccessException.fromRespData) {
  const answer = await HttpService.to.httpClient.post(`/api/web/inviteAndBetCommission/${path}`, { data })
  const found = answer.data.data
  if (found === null || typeof found !== 'object' || Array.isArray(found)) throw failure(answer)
  return found as Json
}

const page = (current: number, playerId: number) => ({ current, size: 20, searchCount: true, playerId })

/** The figures of the player's team. Times are texts "yyyy-MM-dd HH:mm:ss". */
export class ReferralCommissionRepository {
  /** Keeps what it finds under `key`, to be shown at once the next time. */
  static async fetchMyData(beginTime: string, endTime: string, key: string) {
    const data = await held('myData', { beginTime, endTime }, handleRefusal)
    const figures = MyDataBean.fromJson(data)
    if (Object.keys(data).length) await KxSharedPrefsUtil.setJson(key, data)
    return figures
  }

  static async fetchAllData(beginTime: string, endTime: string, uid?: string) {
    return AllDataBean.fromJson(await held('allData', { beginTime, endTime, uid }, handleRefusal))
  }

  /** Reward type 1 invite bonus, 2 deposit bonus. */
  static async fetchDepositBonus(
    beginTime: string,
    endTime: string,
    rewardType: number,
    current: number,
    subPlayerId?: string,
  ) {
    const data = { beginTime, endTime, rewardType, current, size: 20, subPlayerId }
    return InviteBonusBean.fromJson(await held('listInviteAndDepositBonusDetails', data))
  }

  static async getCommissionSummaryData(
    beginTime: string,
    endTime: string,
    current: number,
    playerId: number,
  ) {
    const data = { ...page(current, playerId), beginTime, endTime }
    return CommissionSummaryDataBean.fromJson(await held('commissionSummaryData', data))
  }

  /** The player's own team (`isSelf` 1), perhaps one member of it; or a member's team (0). */
  static async getSubordinateData(
    beginTime: string,
    endTime: string,
    current: number,
    playerId: number,
    uid: string | null,
    isSelf: number,
  ) {
    const data = { ...page(current, playerId), beginTime, endTime, uid, isSelf }
    return SubordinateDataBean.fromJson(await held('subordinateData', data))
  }

  static async getListBonusRecordsUri(beginTime: string, endTime: string, current: number, playerId: number) {
    const data = { ...page(current, playerId), beginTime, endTime }
    try {
      return BonusRecordsBean.fromJson(await held('listBonusRecords', data))
    } catch (error) {
      if (!(error instanceof NotSuccessException) || ![0, AnswerCode.sessionEnded].includes(error.code))
        throw error
      return new BonusRecordsBean({ dayBonusDetailList: [] })
    }
  }

  /** Of the direct referrals (`isTeamA` 1) or of the deeper tiers (0). */
  static async getBetAmountData(current: number, day: string, isTeamA: number, playerId: number) {
    const data = { ...page(current, playerId), isTeamA, day }
    return CommissionBetAmountBean.fromJson(await held('betAmountData', data))
  }

  static async getBetCommissionData(current: number, day: string, isTeamA: number, playerId: number) {
    const data = { ...page(current, playerId), isTeamA, day }
    return CommissionBetCommissionBean.fromJson(await held('betCommissionData', data))
  }
}
