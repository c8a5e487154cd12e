import { findPlayer } from '../account/accounts'
import { cashbackOn } from '../bonus/cashback'
import { claim } from '../bonus/claims'
import { addCode, redeem } from '../bonus/codes'
import { reportActions } from '../bonus/actions'
import { finish } from '../bonus/finish'
import { cancel, finish as finishFirst, firstDepositOf } from '../bonus/first_deposit'
import { receivedBy, receivedRow } from '../bonus/received'
import { checkRescue, offerRescue, rescueFor } from '../bonus/rescue'
import { stateOf } from '../bonus/state'
import { numberOf, Status, type Task, taskRow, tasksOf } from '../bonus/tasks'
import { FIRST_DEPOSIT_TASK, TURNOVER } from '../bonus/terms'
import { textsOf } from '../bonus/texts'
import { type Call, loggedIn, Refusal, serve } from '../core'
import { allGames, gameById } from '../games/catalogue'
import { lobbyRow } from '../games/lists'
import { textIn, tabs } from '../games/tabs'
import { canBeClaimed, prizesOf } from '../jackpot/prizes'
import type { Player } from '../players'
import { pageOf, within } from '../records'
import { namesOf } from '../refer/terms'
import { wheelOf } from '../turntable/wheel'

export { FIRST_DEPOSIT, FIRST_DEPOSIT_TASK, LOSS_RESCUE_TASK, TURNOVER } from '../bonus/terms'

const guestIds = new Map<string, number>()
/** Guests see the tasks of a new player. The ids of these tasks stay the same. */
function newcomer() {
  const guest = { id: 0, areaCode: 'PH', areaCurrency: 'PHP', vipLevel: 0, wallets: [], more: {} }
  const player = guest as unknown as Player
  stateOf(player).ids = guestIds
  return player
}

function taskList({ player: own, headers }: Call) {
  reportActions()
  const player = own ?? newcomer()
  const rows = tasksOf(player).map((task) => taskRow(player, task))
  return {
    detailList: rows,
    taskIdAndLanguageDetailListMap: textsOf(
      rows.map(({ taskId }) => taskId),
      headers.language,
    ),
  }
}

function firstDeposit(call: Call) {
  reportActions()
  const config = firstDepositOf(loggedIn(call))
  return {
    detailList: config ? [{ rewardConfig: JSON.stringify(config), withdrawalBet: String(TURNOVER) }] : [],
    taskIdAndLanguageDetailListMap: config ? textsOf([FIRST_DEPOSIT_TASK], call.headers.language) : {},
  }
}

function cashback(call: Call) {
  const rows = cashbackOn(loggedIn(call), String(call.body.beginDate))
  return {
    detailList: rows.map(({ rebate, turnover, cashBack, currency }) => ({
      rebateTypeId: rebate.id,
      turnover,
      ratio: String(rebate.cashback),
      cashBack,
      currency,
      gameTypeName: rebate.tag,
    })),
    rebateTypeIdAndLanguageNameMap: Object.fromEntries(
      rows.map(({ rebate }) => [rebate.id, [{ name: textIn(namesOf(rebate), call.headers.language) }]]),
    ),
  }
}

const ALL_GAMES = -1
/**
 * A page of the games that count for a bonus. Without ids in the request, it means the player's first-deposit bonus.
 */
function taskGames({ player, body }: Call) {
  const own: number[] = (player && firstDepositOf(player)?.gameIds) ?? []
  const ids: number[] = body.gameIds?.length ? body.gameIds : own
  const games = ids.some((id) => id !== ALL_GAMES) ? ids.flatMap((id) => gameById(id) ?? []) : allGames
  return pageOf(
    games.map((game) => lobbyRow(game)),
    body,
  )
}

/** For tests: the player named as `account`, or the one who has sent the request. */
function targetOf({ player: own, body }: Call) {
  const player = body.account ? findPlayer(body.account) : own
  if (!player) throw new Refusal(401, 'Whom?')
  return player
}

const PATH = '/api/web/activityCenter'

serve({
  [`POST ${PATH}/getNewAndRedPoint`]: ({ player }) => {
    const tasks = player ? tasksOf(player) : []
    return {
      activityNewAndRedVO: {
        isRed: tasks.some(({ status }) => status === Status.claimable),
        isNew: tasks.some(({ key }) => !stateOf(player!).seen.has(key)),
        isFreeSpin: !player || wheelOf(player).spins > 0,
      },
      activityJackpotRedVO: {
        isRed: !!player && prizesOf(player).some(canBeClaimed),
        isShareRed: false,
      },
    }
  },
  [`POST ${PATH}/activityTaskList`]: taskList,
  [`POST ${PATH}/viewActivityTask`]: (call) => {
    const player = loggedIn(call)
    const isSeen = (task: Task) => call.body.idList.map(Number).includes(numberOf(player, task))
    for (const task of tasksOf(player).filter(isSeen)) stateOf(player).seen.add(task.key)
  },
  [`POST ${PATH}/receiveBonus`]: (call) => claim(loggedIn(call), call.body.rewardDetailIdList),

  [`POST ${PATH}/getPlayerFirstChargeRebateTask`]: firstDeposit,
  [`POST ${PATH}/taskFinish`]: (call) => finishFirst(loggedIn(call), call.body.id),
  'POST /api//web/activityCenter/cancelTask': (call) => cancel(loggedIn(call), call.body.id),
  [`POST ${PATH}/getGameByGameIds`]: taskGames,
  'POST /api/web/game/getTagSlugBase': ({ query, headers }) => {
    const slugs = query.getAll('tagSlugs').flatMap((slug) => slug.split(','))
    return tabs
      .filter(({ slug }) => slugs.includes(slug))
      .map(({ slug, names }) => ({ slug, nameList: [{ name: textIn(names, headers.language) }] }))
  },

  [`POST ${PATH}/luckCompensationReceiveCheck`]: (call) => checkRescue(loggedIn(call)),
  [`POST ${PATH}/cashBackDetailList`]: cashback,
  'POST /api/web/player/redeemCode': (call) => redeem(loggedIn(call), call.body.redeemCode),
  [`POST ${PATH}/bonusList`]: (call) => {
    const player = loggedIn(call)
    const { beginTime, endTime } = call.body
    const { records, ...page } = pageOf(
      receivedBy(player).filter(({ time }) => within(time, beginTime, endTime)),
      call.body,
    )
    const rows = records.map(receivedRow(player))
    const taskIds = rows.map(({ taskId }) => taskId)
    return { ...page, records: rows, taskIdAndLanguageDetailListMap: textsOf(taskIds, call.headers.language) }
  },

  // For tests and for trying things by hand

  /** Offers a player the bonus that he would get after a large loss. */
  'POST /operator/luck_compensation': (call) => offerRescue(targetOf(call)),

  /**
   * Lets a player earn a bonus, or ends one after some seconds. The number is the `Kind` of the bonus:
   * `{ "account": "demo", "finish": 93 }`, `{ "account": "demo", "end": 10, "after": 5 }`.
   * With `games`, the name of a tag, only its games count for the first-deposit bonus. Returns the player's tasks.
   */
  'POST /operator/bonus': (call) => {
    const player = targetOf(call)
    const { finish: kind, end, after = 0, games } = call.body
    if (games !== undefined) player.more.bonusGames = games
    if (kind) finish(player, kind)
    const until = Date.now() + after * 1000
    for (const task of tasksOf(player)) if (task.kind === end) stateOf(player).ends.set(task.key, until)
    const offer = rescueFor(player)
    if (offer && stateOf(player).ends.has(offer.rewardDetailId)) offer.rewardEndTimeLong = until
    return tasksOf(player).map(({ key, kind: of, status, amount, end: ends }) => ({
      key,
      kind: of,
      status,
      amount,
      ends,
    }))
  },
  /**
   * Adds a bonus code. `{ "code": "GIFT9", "worth": 9, "places": 1 }` gives 9 dollars to one player. `until` is its
   * end as a timestamp.
   */
  'POST /operator/redeem_code': ({ body: { code, ...about } }) => addCode(code, about),
})
