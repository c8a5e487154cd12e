import { accountOf, endSession } from '../account/accounts'
import { avatars, drawAvatar } from '../avatars'
import { betNumbered, betRow, betsOf, payoutOf } from '../bets'
import { type Call, loggedIn, Page, Refusal, serve } from '../core'
import { gameRow } from '../game_rows'
import { type Game, gameById } from '../games/catalogue'
import { favouritesOf } from '../games/lists'
import { sum } from '../money'
import { people, playerNamed } from '../people'
import { allPlayers, openSession, type Player, playerById } from '../players'
import { DAY, pageOf, timeText, within } from '../records'

/** Of every switch, 0 is on and 1 off. */
const privacyOf = (player: Player): Record<string, number> =>
  (player.more.privacy ??= {
    emailMarketingStatus: 0,
    hideGames: 1,
    hideRecord: 1,
    hideStatistics: 1,
    hideStatus: 1,
    rainStatus: 1,
  })

/** Who is looked at, and whether that player hides something from the one who looks. */
function seen(call: Call) {
  const player = playerById(Number(call.body.playerId))
  if (!player) throw new Refusal(500, 'This player does not exist')
  const hides = (what: string) => player !== call.player && privacyOf(player)[what] === 0
  return { player, hides }
}

function profile(call: Call) {
  const { player, hides } = seen(call)
  const bets = betsOf(player)
  return {
    playerId: player.id,
    userName: player.username,
    headImg: accountOf(player).headImg,
    vipLevel: player.vipLevel,
    areaCode: player.areaCode,
    statistics: hides('hideStatistics')
      ? null
      : {
          totalBets: bets.length,
          totalWins: bets.filter((bet) => Number(payoutOf(bet)) > Number(bet.stake)).length,
          totalWagered: sum(bets.map(({ stake }) => stake)).toFixed(2),
          currency: player.areaCurrency,
        },
  }
}

/** The same game as the lists have it, under names of its own. */
function playedGame(game: Game) {
  const { baseId, icon, img, slug, ...row } = gameRow(game)
  return { ...row, browsingNumber: '0', gameId: baseId, gameIcon: icon, gameImg: img, gameSlug: slug }
}

function games(call: Call) {
  const { player, hides } = seen(call)
  if (hides('hideGames')) return { playerId: player.id }
  const times = new Map<Game, number>()
  for (const { game } of betsOf(player)) times.set(game, (times.get(game) ?? 0) + 1)
  const most = [...times].sort(([, a], [, b]) => b - a).map(([game]) => game)
  return {
    playerId: player.id,
    mostPlayedGames: most.slice(0, 3).map(playedGame),
    favourites: favouritesOf(player)
      .flatMap((id) => gameById(id) ?? [])
      .slice(0, 3)
      .map(playedGame),
  }
}

/** Whom a player ignores in chat. */
export const ignoredBy = (player: Player): { target: Player; time: number }[] =>
  (player.more.ignored ??=
    player === allPlayers()[0]
      ? people.slice(20, 23).map((target, i) => ({ target, time: Date.now() - (i + 1) * 6 * DAY }))
      : [])

// The first player has been here before, on other phones.
const [first] = allPlayers()
for (const [days, loginStatus, sysVersion] of [
  [2, 1, 'Android 14'],
  [9, 0, 'Android 14'],
  [31, 0, 'Android 11'],
] as const)
  accountOf(first!).sessions.push({
    token: openSession(first!),
    loginStatus,
    lastLoginTimeLong: Date.now() - days * DAY,
    loginDeviceCode: '',
    loginDeviceSys: 'Android',
    sysVersion,
  })

serve({
  'POST /api/web/player/info': profile,
  'POST /api/web/player/infoGames': games,

  'GET /operator/avatars/:number.svg': ({ params }) =>
    new Page('image/svg+xml', drawAvatar(Number(params.number) - 1)),
  'GET /api/web/player/getHeadImgList': (call) => ({
    headImg: accountOf(loggedIn(call)).headImg,
    headImgList: avatars,
  }),
  'POST /api/web/player/updateHeadImg': (call) => {
    if (!avatars.includes(call.body.headImg)) throw new Refusal(500, 'Please choose one of the pictures')
    accountOf(loggedIn(call)).headImg = call.body.headImg
  },

  'POST /api/web/card/selectPlayerCardsById': (call) => {
    const { gameType, betStartTime, betEndTime } = call.body
    const bets = betsOf(loggedIn(call)).filter(
      (bet) => bet.gameType === gameType && within(bet.time, betStartTime, betEndTime),
    )
    const page = pageOf(bets, call.body)
    return { ...page, records: page.records.map(betRow) }
  },
  'POST /api/web/card/selectPlayerCards': ({ body }) => {
    const bet = betNumbered(String(body.orderNo))
    return pageOf(bet ? [betRow(bet)] : [], {})
  },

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
    const ignored = ignoredBy(loggedIn(call))
    const at = ignored.findIndex(({ target }) => target.username === call.body.targetUsername)
    if (at < 0) throw new Refusal(500, 'You do not ignore this player')
    ignored.splice(at, 1)
  },
  /** In seconds. */
  'POST /api/web/chatChannel/playerMuteRemainTime': ({ body }) => {
    const until = playerNamed(String(body.username))?.more.mutedUntil?.[body.channelId] ?? 0
    return Math.max(0, Math.ceil((until - Date.now()) / 1000))
  },

  'POST /api/web/session/list': (call) => {
    const player = loggedIn(call)
    const { loginStatus } = call.body
    const sessions = accountOf(player).sessions.filter(
      (one) => !loginStatus || one.loginStatus === (loginStatus === 1 ? 1 : 0),
    )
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
    if (!accountOf(player).sessions.some((one) => one.token === token))
      throw new Refusal(500, 'This session does not exist')
    endSession(player, token)
  },

  'GET /api/web/player/getPrivacyStatus': (call) => privacyOf(loggedIn(call)),
  'POST /api/web/player/updatePrivacyStatus': (call) => {
    const privacy = privacyOf(loggedIn(call))
    for (const [name, value] of Object.entries(call.body)) if (name in privacy) privacy[name] = value ? 1 : 0
  },
})
