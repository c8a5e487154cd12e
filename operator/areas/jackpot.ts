import {
  activities,
  activityById,
  activityRow,
  isOver,
  poolOf,
  rankingOf,
  winnerRow,
  winnersOf,
} from '../jackpot/activities'
import { banner } from '../jackpot/banners'
import { claim, helpedBy, HELPERS_WANTED, prizeRow, prizesOf, rewardShare, sharesOf } from '../jackpot/prizes'
import { betsOf } from '../bets'
import { loggedIn, Page, serve } from '../core'
import { rowsPage } from '../games/lists'
import { convert, sum } from '../money'
import { pageOf } from '../records'
import { push } from '../push'

const CURRENCY = 'PHP'
const PATH = '/api/web/activity'

// The pools grow while they are looked at.
setInterval(() => {
  for (const activity of activities.filter((one) => !isOver(one))) {
    const { id, type } = activity
    const remainReward = poolOf(activity)
    const data = { type: String(type), jackpotActivityId: id, currency: 'USD', remainReward }
    push('push_jackpot_activity_remain_reward', { data })
  }
}, 8000).unref()

serve({
  'GET /operator/jackpot/:art.svg': ({ params }) => new Page('image/svg+xml', banner(params.art!)),

  [`POST ${PATH}/jackpot/playerJackpotList`]: ({ body: { areaCurrency, status, gameId } }) =>
    activities
      .filter((one) => isOver(one) === (status === 2))
      .filter(({ games }) => !gameId || games.some(({ baseId }) => baseId === gameId))
      .map((one) => activityRow(one, areaCurrency || CURRENCY)),
  [`POST ${PATH}/jackpot/getGameByGameIds`]: ({ body }) => rowsPage(activityById(body.id).games, body),

  [`POST ${PATH}/bettingRanking/bettingRankingList`]: ({ body, player }) => {
    const activity = activityById(body.jackpotActivityId)
    const rows = rankingOf(activity, body.areaCurrency || CURRENCY, player)
    return {
      ...pageOf(rows, body),
      playerData: rows.find(({ playerId }) => playerId === player?.id) ?? null,
      otherData: rows.length > 6 ? rows.at(-1) : null,
    }
  },

  [`POST ${PATH}/jackpot/drawRanking/rewardAmount`]: ({ body, player }) => {
    const activity = activityById(body.jackpotActivityId)
    const won = player ? prizesOf(player).filter((prize) => prize.activity === activity) : []
    const isIn = (time: number) => time >= activity.start && time < activity.end
    return {
      allWinningAmount: sum(won.map(({ amount }) => amount)).toFixed(),
      allWinningNumber: won.length,
      drawTimes: player ? betsOf(player).filter(({ time }) => isIn(time)).length : 0,
      jackpotActivityId: activity.id,
      playerId: player?.id ?? null,
      // The levels whose winners can be looked at.
      rewardLevels: [...new Set(winnersOf(activity).map(({ level }) => level))].sort((a, b) => a - b),
      useCurrency: player?.areaCurrency ?? CURRENCY,
    }
  },
  [`POST ${PATH}/jackpot/drawRanking/messageHorse`]: ({ body }) => {
    const activity = activityById(body.jackpotActivityId)
    return winnersOf(activity)
      .slice(0, 12)
      .map(winnerRow(activity, body.areaCurrency || CURRENCY))
  },
  [`POST ${PATH}/jackpot/drawRanking/rewardList`]: ({ body, player }) => {
    const activity = activityById(body.jackpotActivityId)
    const winners = winnersOf(activity).filter(({ level }) => !body.rewardLevel || level === body.rewardLevel)
    return pageOf(winners.map(winnerRow(activity, player?.areaCurrency ?? CURRENCY)), body)
  },

  [`POST ${PATH}/bonusRecord/jackpotBonusRecordList`]: (call) => {
    const player = loggedIn(call)
    return pageOf(prizesOf(player).map(prizeRow(player)), call.body)
  },
  [`POST ${PATH}/bonusRecord/receiveReward`]: (call) =>
    claim(loggedIn(call), call.query.get('rewardId') ?? ''),

  [`POST ${PATH}/jackpotAssistance/list`]: (call) => {
    const player = loggedIn(call)
    activityById(call.body.activityId)
    return {
      hasAssistance: 0,
      hasBonus: false,
      invalid: 0,
      jackpotAssistanceVOList: [],
      phaseNumber: 1,
      shareFissionVO: {
        currency: player.areaCurrency,
        sharePrize: convert(1, 'USD', player.areaCurrency),
        sharerPrize: convert(1, 'USD', player.areaCurrency),
        totalPrize: convert(6, 'USD', player.areaCurrency),
        sharerParticipants: 0,
        totalParticipants: HELPERS_WANTED,
        participationThresholdList: [],
      },
    }
  },
  [`POST ${PATH}/jackpotShareFission/shareJackpot`]: (call) => {
    const reward = rewardShare(loggedIn(call), call.body.activityId, call.body.prizeId)
    return (
      reward && { jackpotBonusId: reward.id, rewardAmount: reward.amount, rewardCurrency: reward.currency }
    )
  },
  [`POST ${PATH}/jackpotShareFission/queryShareRecords`]: (call) =>
    pageOf(sharesOf(loggedIn(call)), call.body),
  [`POST ${PATH}/jackpotShareFission/queryShareRecordsFromAssistant`]: (call) =>
    pageOf(helpedBy(loggedIn(call)), call.body),
})
