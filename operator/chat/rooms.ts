import { accountOf } from '../account/accounts'
import { ignoredBy } from '../areas/personal'
import { Refusal } from '../core'
import type { Game } from '../games/catalogue'
import { gamesFor } from '../games/lists'
import { type Tab, tabs } from '../games/tabs'
import { bots } from '../bots'
import { allPlayers, type Player, playerById } from '../players'
import { playerIdsIn, push } from '../push'
import { seededRandom, HOUR, timeText } from '../records'

export const GLOBAL = 999999
const KEPT = 200

const segments = new Intl.Segmenter()
/** Counts characters as a reader does: an emoji is always one. */
export const lengthOf = (text: string) => [...segments.segment(text)].length

export interface Message {
  id: bigint
  time: number
  sender: Player
  /** The content of the message. `type` is its kind. */
  data: { type: string; message?: string; [more: string]: unknown }
}

export interface Room {
  id: number
  name: string
  /** 1 opened by the operator, 2 by a player. */
  type: 1 | 2
  game: Game | null
  tag: Tab | null
  owner: Player | null
  /** When the room was opened. */
  time: number
  managers: Set<Player>
  /** The main language of the room; empty if there is none. */
  language: string
  /** How many players the room usually has. */
  crowd: number
  /** The made-up players who talk in this room. */
  regulars: Player[]
  /** The newest first. */
  messages: Message[]
}

const rooms = new Map<number, Room>()
let nextRoom = 100_201
// Too long for a JavaScript number, like the ids of the real operator.
let nextMessage = 1_790_000_000_000_060_011n

/** The languages of made-up players by country. */
const HOME: Record<string, string> = { PH: 'fil', IN: 'hi', ID: 'id', VN: 'vi', BR: 'pt', MX: 'es', TH: 'th' }
export const languageOf = (player: Player) => HOME[player.areaCode] ?? 'en'

function regularsOf(id: number, language: string) {
  if (id === GLOBAL) return bots
  const { next } = seededRandom(id)
  const fits = bots.filter((player) => !language || languageOf(player) === language)
  return fits
    .map((player) => ({ player, order: next() }))
    .sort((a, b) => a.order - b.order)
    .slice(0, 12)
    .map(({ player }) => player)
}

export function addRoom(about: Partial<Room> & Pick<Room, 'name'>): Room {
  const { id = nextRoom++, language = '', owner = null } = about
  const room: Room = {
    id,
    type: 1,
    game: null,
    tag: null,
    owner,
    time: Date.now(),
    managers: new Set(owner ? [owner] : []),
    language,
    crowd: 0,
    regulars: regularsOf(id, language),
    messages: [],
    ...about,
  }
  rooms.set(id, room)
  return room
}

export const allRooms = () => [...rooms.values()]
export const globalRoom = addRoom({ id: GLOBAL, name: 'Global', crowd: 1240 })

const OFFICIAL =
  'Slots Lounge|Live Tables|Fresh Games|Crash Pilots|Jackpot Hunters|Fishing Pier|Card Room|Arcade'
for (const [i, name] of OFFICIAL.split('|').entries()) {
  const tag = tabs[i]!
  addRoom({ name, tag, game: gamesFor({ tagSlug: tag.slug })[0] ?? null, crowd: 310 - i * 29 })
}
const [first] = allPlayers()
const PRIVATE: [name: string, tag: number, language: string, owner: Player][] = [
  ['Barkada ng Bayan', 0, 'fil', bots[0]!],
  ['Turma do Pix', 3, 'pt', bots[11]!],
  ['Nusantara', 0, 'id', bots[7]!],
  ['Cricket and Slots', 10, 'hi', bots[5]!],
  ['Siam Spins', 1, 'th', bots[15]!],
  ['Maras Corner', 4, '', first!],
]
for (const [i, [name, at, language, owner]] of PRIVATE.entries()) {
  const tag = tabs[at]!
  const game = gamesFor({ tagSlug: tag.slug })[i + 1] ?? null
  addRoom({ name, type: 2, tag, game, language, owner, crowd: 74 - i * 11 })
}

export const subscriptionsOf = (player: Player): Set<Room> =>
  (player.more.channels ??= new Set(
    player === first ? allRooms().filter(({ name }) => /^(Slots L|Crash|Maras)/.test(name)) : [],
  ))

export function roomOf(id: unknown): Room {
  const room = rooms.get(Number(id))
  if (!room) throw new Refusal(500, 'This channel does not exist')
  return room
}

/** Until when a player is muted, by room. */
export const mutesOf = (player: Player): Record<number, number> => (player.more.mutedUntil ??= {})
export const isMuted = (player: Player, room: Room) => (mutesOf(player)[room.id] ?? 0) > Date.now()

const ignores = (viewer: Player | null, sender: Player) =>
  viewer !== null && viewer !== sender && ignoredBy(viewer).some(({ target }) => target === sender)

/** The messages that a player has reported. */
export const reportsOf = (player: Player): Set<bigint> => (player.more.reports ??= new Set())

const frameOf = (room: Room, { id, time, sender, data }: Message, viewer: Player | null = null) => ({
  type: data.type,
  payload: {
    id: String(id),
    chatRoomId: String(room.id),
    channelsId: room.id,
    createBy: sender.username,
    createTime: timeText(time),
    utcTime: time,
    playerId: sender.id,
    playerUsername: sender.username,
    playerHeadImg: accountOf(sender).headImg,
    playerVipLevel: String(sender.vipLevel),
    isManage: room.managers.has(sender),
    msgReport: viewer && reportsOf(viewer).has(id) ? 1 : 0,
    data,
  },
})

/** False for messages that are invented afterwards, for a time when nobody watched the room. */
export const isLive = (time: number) => time > Date.now() - 5000

/** Posts a message in a room. Players who ignore the sender don't get it. */
export function post(room: Room, sender: Player, data: Message['data'], time = Date.now()): Message {
  const message = { id: nextMessage++, time, sender, data }
  room.messages.unshift(message)
  room.messages.length = Math.min(room.messages.length, KEPT)
  const { type, payload } = frameOf(room, message)
  const key = String(room.id)
  if (isLive(time))
    push(type, payload, (client) => client.rooms.has(key) && !ignores(playerById(client.playerId), sender))
  return message
}

export const historyOf = (room: Room, viewer: Player | null, size: number) =>
  room.messages
    .filter(({ sender }) => !ignores(viewer, sender))
    .slice(0, size)
    .map((message) => frameOf(room, message, viewer))

/** The real players who have this room open. */
export const listenersOf = (room: Room): Player[] => [
  ...new Set(playerIdsIn(String(room.id)).flatMap((id) => playerById(id) ?? [])),
]
export const isHeard = (room: Room) => playerIdsIn(String(room.id)).length > 0

/** How many players are in a room: an invented number that rises and falls, and the real players. */
export function onlineIn(room: Room) {
  const hour = Date.now() / HOUR
  const breath = 1 + 0.2 * Math.sin((hour / 12) * Math.PI + room.id) + 0.02 * Math.sin(hour * 90 + room.id)
  return Math.round(room.crowd * breath) + playerIdsIn(String(room.id)).length
}
