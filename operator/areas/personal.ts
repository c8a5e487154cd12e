// The player's own pages: profile, bets, sessions, privacy and ignored players. Tests can send him a notification or a
// message with a gift:
//
//   POST /operator/inbox { "account": "demo", "type": "push_mute", "data": { "endTime": 1800000000000 } }
//                        { "account": "demo", "title": "A gift", "context": "For you", "amount": "5", "currency": "PHP" }
import { accountOf, endSession, known } from '../account/accounts'
import { hides, playedGames, privacyOf, profile } from '../account/profile'
import { avatars, drawAvatar } from '../avatars'
import { betNumbered, betRow, historyOf } from '../bets'
import { type Call, loggedIn, Refusal, serve } from '../core'
import { picture } from '../games/pictures'
import { addMessage } from '../home/inbox'
import { bots, playerNamed } from '../bots'
import { allPlayers, openSession, type Player } from '../players'
import { push } from '../push'
import { DAY, pageOf, timeText, within } from '../records'
import { notify } from '../wallet/ledger'

/** The players whom a player ignores in chats, and since when. */
export const ignoredBy = (player: Player): { target: Player; time: number }[] =>
  (player.more.ignored ??=
    player === allPlayers()[0]
      ? bots.slice(20, 23).map((target, i) => ({ target, time: Date.now() - (i + 1) * 6 * DAY }))
      : [])

// The demo player has earlier sessions on other phones.
const [first] = allPlayers()
// Adds fourteen sessions, five days apart: the newest began 2 days ago and the oldest 2 + 13 * 5 =
// 67 days ago. This runs once on loading and takes the first of all players to be the demo player.
for (let i = 0; i < 14; i++) {
  const token = openSession(first!)
  accountOf(first!).sessions.push({
    token,
    loginStatus: 1,
    lastLoginTimeLong: Date.now() - (2 + i * 5) * DAY,
    loginDeviceCode: '',
    loginDeviceSys: 'Android',
    sysVersion: i < 6 ? 'Android 14' : 'Android 11',
  })
  // The newest session stays open, and the other thirteen are ended. Each is put in the account's
  // list first, so the list already holds it when it ends.
  if (i > 0) endSession(first!, token)
}

/**
 * Looked up in lower case, so `Sport` and `SPORTS` both lead to 2.
 */
const BET_TYPES: Record<string, number> = { casino: 1, sport: 2, sports: 2 }

/** Finds a bet by its number, unless its player hides himself from others. */
function findBet({ body, player }: Call) {
  const bet = betNumbered(String(body.orderNo).trim())
  // An unknown `betType` falls back to the bet's own type and so lets any bet through, while
  // `casino` asks for type 1. If there is no bet, both sides can be undefined and equal, which is
  // why `!bet` is tested as well.
  const isWanted = bet?.gameType === (BET_TYPES[String(body.betType).toLowerCase()] ?? bet?.gameType)
  // A player can always find his own bets, even when he hides himself from others. Nothing found
  // gives an empty list, which the route can page like any other.
  if (!bet || !isWanted || (bet.player !== player && hides(bet.player, 'hideStatus'))) return []
  return [betRow(bet)]
}

/**
 * Sends a player a message, with a gift if there is an `amount`: `{ "account": "demo", "title": "Hi", "context": "…" }`. With
 * `type`, sends a notice instead.
 */
function fillInbox({ body }: Call) {
  const { account, type, data = {}, title, context, amount, currency } = body
  const player = known(account)
  // With a `type` the function ends here, so neither a message nor a gift is added.
  if (type) return notify(player, type, data)
  addMessage(player, { en: [title, context] }, amount ? { amount, currency } : undefined)
  // Comes after the message is stored, so an app that fetches its inbox on this signal finds it
  // there. The filter keeps the signal to the connections of this one player.
  push('push_message', null, (client) => client.playerId === player.id)
}

// The handlers written out here that change a player's own data take him from `loggedIn(call)` and
// not from the body. Avatar addresses count from 1 while `drawAvatar` counts from 0, so `1.svg`
// asks for drawing 0.
serve({
  'POST /api/web/player/info': profile,
  'POST /api/web/player/infoGames': playedGames,

  'GET /operator/avatars/:number.svg': ({ params }) => picture(drawAvatar(Number(params.number) - 1), 192),
  'GET /api/web/player/getHeadImgList': (call) => ({
    headImg: accountOf(loggedIn(call)).headImg,
    headImgList: avatars,
  }),
  'POST /api/web/player/updateHeadImg': (call) => {
    // Accepts only what `getHeadImgList` offers, because the value is later used as the address of
    // a picture, also on pages that others see.
    if (!avatars.includes(call.body.headImg)) throw new Refusal(500, 'Please choose one of the pictures')
    accountOf(loggedIn(call)).headImg = call.body.headImg
  },

  'POST /api/web/card/selectPlayerCardsById': (call) => {
    const { gameType, betStartTime, betEndTime } = call.body
    const bets = historyOf(loggedIn(call)).filter(
      (bet) => bet.gameType === gameType && within(bet.time, betStartTime, betEndTime),
    )
    // Pages first and converts after, so `betRow` runs only for the bets on the page asked for.
    const page = pageOf(bets, call.body)
    return { ...page, records: page.records.map(betRow) }
  },
  'POST /api/web/card/selectPlayerCards': (call) => pageOf(findBet(call), {}),

  'POST /api/web/chatChannel/ignore/findPage': (call) => {
    const player = loggedIn(call)
    const rows = ignoredBy(player).map(({ target, time }) => ({
      channelId: 999999,
      id: target.id,
      playerId: player.id,
      targetPlayerId: target.id,
      targetPlayerUsername: target.username,
      targetPlayerVipLevel: target.vipLevel,
      targetPlayerHeadImg: accountOf(target).headImg,
      tid: 10,
      createTime: timeText(time),
    }))
    return pageOf(rows, call.body)
  },
  'POST /api/web/chatChannel/unignore': (call) => {
    // This is the list kept with the player, not a copy, so the `splice` below also changes what
    // later requests see.
    const ignored = ignoredBy(loggedIn(call))
    const named = playerNamed(String(call.body.targetUsername))
    // Compares the player objects themselves. An unknown name gives undefined, which matches no
    // entry and ends in the refusal below.
    const at = ignored.findIndex(({ target }) => target === named)
    if (at < 0) throw new Refusal(500, 'You do not ignore this player')
    ignored.splice(at, 1)
  },
  /** How many seconds the player is still muted. */
  'POST /api/web/chatChannel/playerMuteRemainTime': ({ body }) => {
    // An unknown player, one who was never muted and a channel without a mute all give 0, which
    // the next line turns into no time left.
    const until = playerNamed(String(body.username))?.more.mutedUntil?.[body.channelId] ?? 0
    // Rounds up, so a mute with 200 ms to go still counts as 1 second and not as over. A time in
    // the past would be negative and becomes 0.
    return Math.max(0, Math.ceil((until - Date.now()) / 1000))
  },

  'POST /api/web/session/list': (call) => {
    const player = loggedIn(call)
    const { loginStatus } = call.body
    // A missing `loginStatus` or 0 lists all sessions, 1 those still logged in, and any other
    // number the ended ones, which are stored as 0.
    const sessions = accountOf(player).sessions.filter(
      (one) => !loginStatus || one.loginStatus === (loginStatus === 1 ? 1 : 0),
    )
    // `id` is just the first 12 characters of the token. The whole token comes along in `...one`,
    // and it is what `session/delete` asks for.
    const rows = sessions.map((one) => ({
      ...one,
      id: one.token.slice(0, 12),
      ipAddress: 'Manila, Philippines',
      loginIp: '203.177.42.18',
      playerId: player.id,
      timeout: 0,
      username: player.username,
    }))
    return pageOf(rows, call.body)
  },
  'POST /api/web/session/delete': (call) => {
    const player = loggedIn(call)
    const { token } = call.body
    // Looks only among the player's own sessions, so he cannot end someone else's by its token.
    if (!accountOf(player).sessions.some((one) => one.token === token))
      throw new Refusal(500, 'This session does not exist')
    endSession(player, token)
    // Goes only to the connection that uses this token; the player's other devices stay as they
    // are.
    push('player_disconnection', null, (client) => client.token === token)
  },

  'GET /api/web/player/getPrivacyStatus': (call) => privacyOf(loggedIn(call)),
  'POST /api/web/player/updatePrivacyStatus': (call) => {
    const privacy = privacyOf(loggedIn(call))
    // Changes only settings that the player already has and passes over other names in the body.
    // Values are stored as 1 or 0, whatever was sent.
    for (const [name, value] of Object.entries(call.body)) if (name in privacy) privacy[name] = value ? 1 : 0
  },

  'POST /operator/inbox': fillInbox,
})
