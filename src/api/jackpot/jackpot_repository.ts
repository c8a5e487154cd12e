import { GameListBean } from '@/api/lobby/home_game_bean'
import type { Id } from '@/kernel/record'
import { callApi, handleRefusal, rowsOf } from '@/network/call_api'
import { HttpService } from '@/network/http_service'
import {
  JackpotListBean,
  JackpotMessageHorseBean,
  RankingResponseData,
  RewardAmountData,
  RewardListBean,
} from './jackpot_bean'
import {
  AssistanceListBean,
  JackpotBonusBean,
  ShareJackpotBean,
  ShareRecordsBean,
} from './jackpot_bonus_bean'

const PATH = '/api/web/activity'
/** The types of activities that the pages can show: rankings and draws. */
const KNOWN_TYPES = [1, 2]
/** The player id of invented winners, which the server adds to the real ones. */
const INVENTED_PLAYER = -1
const PAID_OUT = 2

interface Page {
  current: number
  size: number
}

export class JackpotRepository {
  /** The jackpot activities. `status` 2 returns those that have ended; `gameId` 0 means all games. */
  async jackpotList(areaCurrency: string | null, gameId: number, status: number) {
    const answer = await HttpService.to.httpClient.post(`${PATH}/jackpot/playerJackpotList`, {
      data: { areaCurrency, status: status === 2 ? status : undefined, gameId: gameId || undefined },
    })
    if (answer.code !== 0) throw handleRefusal(answer)
    const activities = rowsOf(JackpotListBean, answer.data.data ?? [])
    return activities.filter(({ type }) => KNOWN_TYPES.includes(type!))
  }

  async getGameList(id: Id, page: number) {
    const data = { current: page, size: 20, id }
    return GameListBean.fromJson(await callApi(`${PATH}/jackpot/getGameByGameIds`, { data }))
  }

  async getBettingRanking(activityId: string, areaCurrency: string, page: number) {
    const data = { jackpotActivityId: activityId, areaCurrency, current: page, size: 10 }
    return RankingResponseData.fromJson(await callApi(`${PATH}/bettingRanking/bettingRankingList`, { data }))
  }

  async getRewardAmount(jackpotActivityId: Id) {
    return RewardAmountData.fromJson(
      await callApi(`${PATH}/jackpot/drawRanking/rewardAmount`, { data: { jackpotActivityId } }),
    )
  }

  async fetchMessageHorse(areaCurrency: string, jackpotActivityId: Id) {
    const data = { jackpotActivityId, areaCurrency }
    const winners = await callApi(`${PATH}/jackpot/drawRanking/messageHorse`, { data }, [])
    return rowsOf(JackpotMessageHorseBean, winners).filter(({ playerId }) => playerId !== INVENTED_PLAYER)
  }

  /** The latest winners, of one prize level or of all. */
  async getRewardList(size: number, jackpotActivityId: Id, rewardLevel?: number) {
    const data = { current: 1, size, jackpotActivityId, rewardLevel }
    return RewardListBean.fromJson(await callApi(`${PATH}/jackpot/drawRanking/rewardList`, { data }))
  }

  async jackpotBonusRecordList(page: Page) {
    return JackpotBonusBean.fromJson(
      await callApi(`${PATH}/bonusRecord/jackpotBonusRecordList`, { data: page }),
    )
  }

  async receiveReward(rewardId: string) {
    await callApi(`${PATH}/bonusRecord/receiveReward`, { queryParameters: { rewardId } }, null)
  }

  /** Returns a prize of the player if it has been paid out, else `null`. */
  async paidPrize(rewardId: string) {
    for (let current = 1; ; current++) {
      const { records, pages } = await this.jackpotBonusRecordList({ current, size: 20 })
      const prize = records?.find(({ id }) => String(id) === rewardId)
      if (prize || current >= (pages ?? 0)) return prize?.status === PAID_OUT ? prize : null
    }
  }

  /** Returns whether a prize can be shared with friends. */
  async addAssistanceList(activityId: string, prizeId: string, sharePlayerId: string) {
    const data = { sharePlayerId, activityId, prizeId }
    const assistance = await callApi(`${PATH}/jackpotAssistance/list`, { data })
    return AssistanceListBean.fromJson(assistance).areParametersValid
  }

  /** Reports that the player has shared a prize. Returns his reward, or `null` if there is none. */
  async shareJackpot(activityId: string, prizeId: string, sharePlayerId: string) {
    const data = { sharePlayerId, activityId, prizeId }
    const reward = ShareJackpotBean.fromJson(
      await callApi(`${PATH}/jackpotShareFission/shareJackpot`, { data }, {}),
    )
    return reward.rewardAmount === null ? null : reward
  }

  async queryShareRecords(page: Page) {
    return ShareRecordsBean.fromJson(
      await callApi(`${PATH}/jackpotShareFission/queryShareRecords`, { data: page }),
    )
  }

  /** The prizes that friends have shared with the player. */
  async queryShareRecordsFromAssistant(page: Page) {
    return ShareRecordsBean.fromJson(
      await callApi(`${PATH}/jackpotShareFission/queryShareRecordsFromAssistant`, { data: page }),
    )
  }
}
