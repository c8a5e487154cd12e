import { type Call, loggedIn, Refusal, serve } from '../core'
import { rowsPage } from '../games/lists'
import { picture } from '../games/pictures'
import { activities, activityById, activityRow, isOver, poolOf } from '../jackpot/activities'
import { banner } from '../jackpot/banners'
import { claim, prizeRow, prizesOf } from '../jackpot/prizes'
import { placeRow, placesOf } from '../jackpot/ranking'
import { drawsOf, settleRounds, win } from '../jackpot/rounds'
import { eventPage, publicPage } from '../jackpot/share_pages'
import {
  HELPED,
  help,
  helpedBy,
  HELPERS_WANTED,
  prizeById,
  rewardShare,
  SHARED,
  sharedWin,
  sharesOf,
} from '../jackpot/shares'
import { winnerRow, winnersOf } from '../jackpot/winners'
import { convert, sum } from '../money'
import { push } from '../push'
import { pageOf } from '../records'

const CURRENCY = 'PHP'
const PATH = '/api/web/activity'

// Reports the growing pools to all phones, so that the shown amounts rise.
setInterval(() => {
  for (const activity of activities.filter((one) => !isOver(one))) {
    const { id, type } = activity
    const remainReward = poolOf(activity)
    const data = { type: String(type), jackpotActivityId: id, currency: 'USD', remainReward }
    push('push_jackpot_activity_remain_reward', { data })
  }
}, 8000).unref()

/** How a prize can be shared. `invalid` is 1 if it can't be. */
function shareable(call: Call) {
  const player = loggedIn(call)
  const prize = sharedWin(player, call.body)
  const { areaCurrency: currency } = player
  const inCurrency = (dollars: number) => convert(dollars, 'USD', currency)
  return {
    hasAssistance: prize?.helpers.length ? 1 : 0,
    hasBonus: false,
    invalid: prize ? 0 : 1,
    jackpotAssistanceVOList: prize?.helpers.map(({ id, username }) => ({ playerId: id, username })) ?? [],
    phaseNumber: 1,
    shareFissionVO: prize && {
      currency,
      sharePrize: inCurrency(SHARED),
      sharerPrize: inCurrency(HELPED),
      totalPrize: inCurrency(SHARED + HELPED * (HELPERS_WANTED + 1)),
      sharerParticipants: prize.helpers.length,
      totalParticipants: HELPERS_WANTED,
      participationThresholdList: [],
    },
  }
}

serve({
  'GET /operator/jackpot/:art.svg': ({ params }) => picture(banner(params.art!), 718),

  [`POST ${PATH}/jackpot/playerJackpotList`]: ({ body: { areaCurrency, status, gameId }, headers }) =>
    activities
      .filter((one) => isOver(one) === (status === 2))
      .filter(({ games }) => !gameId || games.some(({ baseId }) => baseId === gameId))
      .map((one) => activityRow(one, areaCurrency || CURRENCY, headers.language)),
  [`POST ${PATH}/jackpot/getGameByGameIds`]: ({ body }) => rowsPage(activityById(body.id).games, body),

  [`POST ${PATH}/bettingRanking/bettingRankingList`]: ({ body, player }) => {
    const activity = activityById(body.jackpotActivityId)
    const rows = placesOf(activity).map(placeRow(activity, body.areaCurrency || CURRENCY))
    return {
      ...pageOf(rows, body),
      playerData: rows.find(({ playerId }) => playerId === player?.id) ?? null,
      otherData: rows.length > 6 ? rows.at(-1) : null,
    }
  },

  [`POST ${PATH}/jackpot/drawRanking/rewardAmount`]: ({ body, player }) => {
    const activity = activityById(body.jackpotActivityId)
    const won = player
      ? prizesOf(player).filter((prize) => prize.activity === activity && prize.type === 2)
      : []
    return {
      allWinningAmount: sum(won.map(({ amount }) => amount)).toFixed(),
      allWinningNumber: won.length,
      drawTimes: player ? drawsOf(activity, player) : 0,
      jackpotActivityId: activity.id,
      playerId: player?.id ?? null,
      // The prize levels that have winners so far.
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

  [`POST ${PATH}/bonusRecord/jackpotBonusRecordList`]: (call) =>
    pageOf(prizesOf(loggedIn(call)).map(prizeRow), call.body),
  [`POST ${PATH}/bonusRecord/receiveReward`]: (call) =>
    claim(loggedIn(call), call.query.get('rewardId') ?? ''),

  [`POST ${PATH}/jackpotAssistance/list`]: shareable,
  [`POST ${PATH}/jackpotShareFission/shareJackpot`]: (call) => {
    const player = loggedIn(call)
    const prize = sharedWin(player, call.body)
    const reward = prize && rewardShare(player, prize)
    return (
      reward && { jackpotBonusId: reward.id, rewardAmount: reward.amount, rewardCurrency: reward.currency }
    )
  },
  [`POST ${PATH}/jackpotShareFission/queryShareRecords`]: (call) =>
    pageOf(sharesOf(loggedIn(call)), call.body),
  [`POST ${PATH}/jackpotShareFission/queryShareRecordsFromAssistant`]: (call) =>
    pageOf(helpedBy(loggedIn(call)), call.body),

  // Web pages for shared prizes

  'GET /operator/site/jackpot-attached': eventPage('attached'),
  'GET /operator/site/jackpot-invited': eventPage('invited'),
  'GET /operator/site/jackpot-game-share': eventPage('game-share'),
  'GET /operator/site/web/static/share/jackpot_share_info': publicPage,
  // Some shared links also name the page that they were shared from.
  'GET /operator/site/web/static/share/jackpot_share_info/:page': publicPage,
  'POST /operator/jackpot/help': (call) => {
    const prize = prizeById(call.body.id)
    if (!prize) throw new Refusal(500, 'This share has ended')
    help(loggedIn(call), prize)
  },

  // For tests and for trying things by hand

  /** Ends a running activity at once, or after `seconds`. Without an id, it is the first one. */
  'POST /operator/jackpot/end': ({ body: { id, seconds = 0 } }) => {
    const activity = id ? activityById(id) : activities[0]!
    if (isOver(activity)) throw new Refusal(500, 'This activity is over')
    activity.end = Date.now() + seconds * 1000
    settleRounds()
    return { id: activity.id, end: activity.end }
  },
  /** Lets the player who sends the request win in the running draw. */
  'POST /operator/jackpot/win': (call) => {
    const draw = activities.find((one) => one.type === 2 && !isOver(one))!
    return win(draw, loggedIn(call), call.body.level)
  },
})
