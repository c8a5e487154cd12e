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

/** Posts a request and returns the response's `data`. An error code is ignored if there is data. */
async function post(path: string, data: Json, failure: Failure = NotSuccessException.fromRespData) {
  const answer = await HttpService.to.httpClient.post(`/api/web/inviteAndBetCommission/${path}`, { data })
  const found = answer.data.data
  if (found === null || typeof found !== 'object' || Array.isArray(found)) throw failure(answer)
  return found as Json
}

const page = (current: number, playerId: number) => ({ current, size: 20, searchCount: true, playerId })

/** What the player's referrals deposit and bet, and what he earns from it. Times are "yyyy-MM-dd HH:mm:ss". */
export class ReferralCommissionRepository {
  /**
   * Loads the referral figures of a period, and stores them under `key`, so that the page can show them at once next
   * time.
   */
  static async fetchMyData(beginTime: string, endTime: string, key: string) {
    const data = await post('myData', { beginTime, endTime }, handleRefusal)
    const figures = MyDataBean.fromJson(data)
    if (Object.keys(data).length) await KxSharedPrefsUtil.setJson(key, data)
    return figures
  }

  static async fetchAllData(beginTime: string, endTime: string, uid?: string) {
    return AllDataBean.fromJson(await post('allData', { beginTime, endTime, uid }, handleRefusal))
  }

  /** `rewardType` is 1 for invite bonuses, 2 for deposit bonuses. */
  static async fetchDepositBonus(
    beginTime: string,
    endTime: string,
    rewardType: number,
    current: number,
    subPlayerId?: string,
  ) {
    const data = { beginTime, endTime, rewardType, current, size: 20, subPlayerId }
    return InviteBonusBean.fromJson(await post('listInviteAndDepositBonusDetails', data))
  }

  static async getCommissionSummaryData(
    beginTime: string,
    endTime: string,
    current: number,
    playerId: number,
  ) {
    const data = { ...page(current, playerId), beginTime, endTime }
    return CommissionSummaryDataBean.fromJson(await post('commissionSummaryData', data))
  }

  /**
   * `isSelf` 1 loads the players whom the player has referred, or only the one with the id `uid`. `isSelf` 0 loads
   * the players whom `uid` has referred.
   */
  static async getSubordinateData(
    beginTime: string,
    endTime: string,
    current: number,
    playerId: number,
    uid: string | null,
    isSelf: number,
  ) {
    const data = { ...page(current, playerId), beginTime, endTime, uid, isSelf }
    return SubordinateDataBean.fromJson(await post('subordinateData', data))
  }

  static async getListBonusRecordsUri(beginTime: string, endTime: string, current: number, playerId: number) {
    const data = { ...page(current, playerId), beginTime, endTime }
    try {
      return BonusRecordsBean.fromJson(await post('listBonusRecords', data))
    } catch (error) {
      if (!(error instanceof NotSuccessException) || ![0, AnswerCode.sessionEnded].includes(error.code))
        throw error
      return new BonusRecordsBean({ dayBonusDetailList: [] })
    }
  }

  /** The bets of one day: by players whom the player has invited himself (`isTeamA` 1), or by their referrals (0). */
  static async getBetAmountData(current: number, day: string, isTeamA: number, playerId: number) {
    const data = { ...page(current, playerId), isTeamA, day }
    return CommissionBetAmountBean.fromJson(await post('betAmountData', data))
  }

  static async getBetCommissionData(current: number, day: string, isTeamA: number, playerId: number) {
    const data = { ...page(current, playerId), isTeamA, day }
    return CommissionBetCommissionBean.fromJson(await post('betCommissionData', data))
  }
}
