/*
 * Serves the wheel of the bonus page: its state, spins, records, pictures and the invitations by
 * which other players help. Handlers find the player of the request, let the turntable modules
 * read or change his wheel, and shape the result into the fields of the API. Guests can read the
 * wheel and its records, but spinning, keeping the first win, cash-outs and helping go through
 * `loggedIn`. The last route sets a wheel by hand.
 */
import { accountOf } from '../account/accounts'
import { avatars, drawAvatar } from '../avatars'
import { type Call, loggedIn, Page, Refusal, serve } from '../core'
import { picture } from '../games/pictures'
import { ruleTexts } from '../jackpot/rules'
import { playerById, type Player } from '../players'
import { pageOf, timeText } from '../records'
import { once } from '../repeats'
import { cashOutRow, cashOutsOf, hasDeposited, rewardOf } from '../turntable/cash_outs'
import { helpPage, publicPage } from '../turntable/invitations'
import { icon, wheel as drawnWheel } from '../turntable/pictures'
import { INVITATION, POSTER, RULES } from '../turntable/texts'
import {
  CURRENCY,
  addEasySpins,
  EASY_SPINS,
  FIRST,
  help,
  keepFirst,
  rewards,
  roundEnd,
  spin,
  TARGET,
  taskOf,
  wheelOf,
} from '../turntable/wheel'
import { FIRST_DEPOSIT } from './bonus'

const CONFIG = 61
const PATH = '/api/web/activityCenter'

/**
 * A reward's level is its place in `rewards`, from 1, and its icon name becomes a link to the icon
 * route below. INVITATION and POSTER are paired by index, so they need the same languages in the
 * same order; a missing poster text would throw here.
 */
const config = ({ headers }: Call) => ({
  animation: 1,
  freeRewardAmount: TARGET,
  rewardConfigList: rewards.map(({ icon: name, ...reward }, i) => ({
    ...reward,
    level: i + 1,
    icon: `http://${headers.host}/operator/turntable/${name}.svg`,
  })),
  rulesContentList: ruleTexts(RULES, headers.language),
  shareContentList: INVITATION.map(({ language, text }, i) => ({
    language,
    content: text,
    imgContent: POSTER[i]!.text,
  })),
  shareDomain: `http://${headers.host}`,
  triggerRewardCount: EASY_SPINS,
})

/** The wheel as a player sees it. Guests see what the first spin wins. */
export function wheelInfo(call: Call) {
  // For a guest `wheel` stays undefined, and the fallbacks below describe an unused wheel: amount
  // 0.00, one spin, and the end that `roundEnd` gives.
  const { player } = call
  const wheel = player && wheelOf(player)
  // Read once, so that the three end fields agree. With an end 90 seconds ahead,
  // `remainingActivityTime` is about 90000.
  const end = wheel?.end ?? roundEnd()
  return {
    rewardCurrency: CURRENCY,
    bonusAmount: wheel?.amount ?? '0.00',
    firstRandomAmount: FIRST,
    taskPushId: taskOf(wheel?.round),
    taskConfigId: CONFIG,
    times: wheel?.times ?? 0,
    count: wheel?.spins ?? 1,
    remainingActivityTime: end - Date.now(),
    endTimestamp: end,
    endTime: String(end),
    firstRecharge: !!player && hasDeposited(player),
    firstRechargeRatio: String(FIRST_DEPOSIT[0][0]),
    easyStatus: wheel?.easy ?? 0,
    freeSpinRewardConfigVO: config(call),
    rewardDetailId: player ? rewardOf(player) : '',
  }
}

const person = (player: Player, time: number) => ({
  playerId: player.id,
  headImg: accountOf(player).headImg,
  vipLevel: player.vipLevel,
  userName: player.username,
  createTime: timeText(time),
  utcTime: time,
})

// The winners' pictures depend on the number alone: characters 8 to 13 of 1234567890123456 are
// 901234, and the remainder by the count of avatars picks one. The same number therefore gets the
// same face again.
serve({
  'GET /operator/turntable/wheel.svg': () =>
    new Page('image/svg+xml', drawnWheel(rewards.map(({ icon: name }) => name))),
  'GET /operator/turntable/:icon.svg': ({ params }) => picture(icon(params.icon!), 192),

  // Pictures of the winners that the app invents beside the wheel.
  'GET /game/:number.png': ({ params }) =>
    picture(drawAvatar(Number(params.number!.slice(8, 14)) % avatars.length), 192),

  [`POST ${PATH}/freeSpinShowInfo`]: wheelInfo,
  [`POST ${PATH}/freeSpinLottery`]: once((call) => spin(loggedIn(call))),
  [`POST ${PATH}/firstRandom`]: (call) => keepFirst(loggedIn(call), call.body.taskPushId, call.body.bonus),
  [`POST ${PATH}/modifyEasyStatus`]: (call) => addEasySpins(loggedIn(call)),
  // The list is empty for a guest, so the callback with `player!` runs only when there is a
  // player.
  [`POST ${PATH}/queryLotteryRecords`]: ({ player, body }) =>
    pageOf(
      (player ? wheelOf(player).wins : []).map(({ type, amount, time }) => ({
        ...person(player!, time),
        currency: CURRENCY,
        receiveAmount: amount,
        type,
      })),
      body,
    ),
  [`POST ${PATH}/queryHelpers`]: ({ player, body }) =>
    pageOf(
      (player ? wheelOf(player).helpers : []).map((one) => person(one.player, one.time)),
      body,
    ),
  [`POST ${PATH}/freeSpinRecord`]: (call) => {
    const player = loggedIn(call)
    return pageOf(cashOutsOf(player).map(cashOutRow(player)), call.body)
  },

  'GET /operator/site/web/static/share/free_spin_share_info': publicPage,
  'GET /operator/site/turntable-help': helpPage,
  'POST /operator/turntable/help': (call) => {
    // This is the player who sent the invitation; the helper is the one logged in. The lookup
    // comes first, so an unknown invitation is refused with its own message before the login is
    // checked.
    const player = playerById(Number(call.body.player))
    if (!player) throw new Refusal(500, 'This invitation has ended')
    help(loggedIn(call), player)
  },

  // For tests and for trying things by hand

  /** Changes the wheel of the player who sends the request: `{ amount: '99.00', spins: 5 }`. */
  'POST /operator/turntable': (call) => {
    // `cashOutFrom` belongs to the player, not to the wheel, so it is split off before the rest is
    // assigned. { cashOutFrom: 0, spins: 5 } stores the 0 with the player, as only undefined is
    // skipped, and sets the wheel's spins to 5.
    const { cashOutFrom, ...changes } = call.body
    const player = loggedIn(call)
    if (cashOutFrom !== undefined) player.more.cashOutFrom = cashOutFrom
    Object.assign(wheelOf(player), changes)
  },
})
