/*
 * Decides who may speak in a chat room and lets the room's managers silence others. A message
 * passes through `send`, whose checks all come before the message is recorded and posted. A
 * manager's request passes through `targetOf`, which checks his rights before `mute` or `unmute`
 * touches anything. Both sides meet in `mutesOf`, where a player's mutes are kept by room id as
 * end times in milliseconds.
 */
import { betsOf } from '../bets'
import { type Call, loggedIn, Refusal } from '../core'
import { convert, sum } from '../money'
import { type Player, playerById } from '../players'
import { DAY, HOUR, MINUTE, timeText } from '../records'
import { notify } from '../wallet/ledger'
import { answer } from './life'
import { globalRoom, isMuted, lengthOf, mutesOf, post, type Room, roomOf } from './rooms'

const MAX_LENGTH = 160
/** How many messages a player may send, and in how many milliseconds. */
const [MAX_MESSAGES, MESSAGE_TIME] = [5, 10_000]
const YEAR = 365 * DAY
/**
 * The order matters: `timeType` counts from 1, so 1 gives ten minutes and 4 gives three days.
 */
const MUTES = [10 * MINUTE, HOUR, DAY, 3 * DAY, 7 * DAY, 30 * DAY, YEAR, 10 * YEAR, 100 * YEAR]

/** What the site's chat allows. `turnover` is how many dollars a player must have bet before he can chat. */
export const switches = { turnover: '0', channels: true, translation: true, rules: true, rain: true }

/**
 * Built anew at each call, so a changed switch shows in the next answer. The turnover rule counts
 * as on only above 0, and status 1 means on, 2 off.
 */
export const strategies = () =>
  (
    [
      [5, Number(switches.turnover) > 0, JSON.stringify({ needWater: switches.turnover })],
      [7, switches.channels, null],
      [9, switches.translation, null],
      [10, switches.rules, null],
    ] as const
  ).map(([strategyType, isOn, strategyCondition]) => ({
    id: strategyType,
    strategyCondition,
    strategyStatus: isOn ? 1 : 2,
    strategyType,
    tid: 10,
  }))

function checkTurnover(player: Player) {
  // Stakes are added up in the player's own currency and converted once. The comparison below is
  // strict, so betting exactly the required amount is enough.
  const staked = convert(sum(betsOf(player).map(({ stake }) => stake)), player.areaCurrency, 'USD')
  // The app has its own text for this code.
  if (Number(staked) < Number(switches.turnover)) throw new Refusal(10021000, '')
}

export function send(call: Call) {
  const player = loggedIn(call)
  const room = roomOf(call.body.roomId)
  const message = String(call.body.message ?? '').trim()
  // Trimming comes first, so a message of blanks is refused as empty.
  if (!message || lengthOf(message) > MAX_LENGTH)
    throw new Refusal(500, `A message has up to ${MAX_LENGTH} characters`)
  if (isMuted(player, room))
    throw new Refusal(10021002, `You are muted until ${timeText(mutesOf(player)[room.id]!)}`)
  checkTurnover(player)
  const recent: number[] = (player.more.spoken ??= [])
  // `recent[0]` is the oldest of the last five times. After messages at 0, 1, 2, 3 and 4 seconds,
  // a sixth is refused at 9 seconds and accepted at 10.
  if (recent.length >= MAX_MESSAGES && recent[0]! > Date.now() - MESSAGE_TIME)
    throw new Refusal(10021003, 'The chat frequency is too fast, please take a break.')
  // Recorded only after the checks, so refused attempts don't lengthen the wait. The slice keeps
  // the list at five entries.
  player.more.spoken = [...recent, Date.now()].slice(-MAX_MESSAGES)
  post(room, player, { type: 'chat_message_text', message })
  if (!message.startsWith('gif:')) answer(room, player, message, String(call.headers.language ?? 'en'))
}

// Managers

/** The player's record as a manager of this room; `null` if he isn't one. */
export const managerRow = (room: Room, player: Player | null) =>
  player && room.managers.has(player)
    ? {
        id: room.id,
        channelsId: room.id,
        createBy: room.owner?.username ?? 'admin',
        createTime: timeText(Date.now() - 30 * DAY),
        playerId: player.id,
        playerNickname: player.username,
        timeTypes: '1,2,3,4,5,6',
        tid: 10,
      }
    : null

export function appoint(player: Player, room: Room) {
  room.managers.add(player)
  if (room === globalRoom) notify(player, 'push_channel_manager_all', {})
  else notify(player, 'push_channel_manager', { channel: room.name })
}

/** Finds the player whom a manager wants to mute or unmute. Refuses the request if he may not do that. */
function targetOf(call: Call) {
  const manager = loggedIn(call)
  const room = roomOf(call.body.scope)
  if (!room.managers.has(manager)) throw new Refusal(500, 'You do not manage this channel')
  const target = playerById(Number(call.body.playerId))
  if (!target) throw new Refusal(500, 'This player does not exist')
  if (room.managers.has(target)) throw new Refusal(500, 'A manager cannot be muted')
  // Applies to unmuting too, since both requests come through here.
  if (!String(call.body.remark ?? '').trim()) throw new Refusal(500, 'Please say why')
  return { room, target }
}

/**
 * Checks no rights; `mute` does that first. A new end time replaces the old one, so a second mute
 * can also shorten the first.
 */
export function mutePlayer(player: Player, room: Room, lasting: number) {
  const endTime = Date.now() + lasting
  mutesOf(player)[room.id] = endTime
  notify(player, 'push_mute', { endTime })
}

export function mute(call: Call) {
  const { room, target } = targetOf(call)
  // A missing, zero or unknown `timeType` finds no entry and is refused below.
  const lasting = MUTES[Number(call.body.timeType) - 1]
  if (!lasting) throw new Refusal(500, 'Please choose how long')
  mutePlayer(target, room, lasting)
}

export function unmute(call: Call) {
  const { room, target } = targetOf(call)
  delete mutesOf(target)[room.id]
  notify(target, 'push_unmute', {})
}
