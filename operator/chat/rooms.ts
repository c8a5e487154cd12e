import { accountOf } from '../account/accounts'
import { ignoredBy } from '../areas/personal'
import { Refusal } from '../core'
import type { Game } from '../games/catalogue'
import { gamesFor } from '../games/lists'
import { type Tab, tabs } from '../games/tabs'
import { people } from '../people'
import { allPlayers, type Player, playerById } from '../players'
import { playersIn, push } from '../push'
import { chance, HOUR, timeText } from '../records'

export const GLOBAL = 999999
const KEPT = 200

const segments = new Intl.Segmenter()
/** Counts as a reader does: an emoji is one, however it is put together. */
export const lengthOf = (text: string) => [...segments.segment(text)].length

export interface Message {
  id: bigint
  time: number
  sender: Player
  /** What was said; its "type" is the kind of the message. */
  data: { type: string; message?: string; [more: string]: unknown }
}

export interface Room {
  id: number
  name: string
  /** 1 official, 2 private. */
  type: 1 | 2
  game: Game | null
  tag: Tab | null
  owner: Player | null
  managers: Set<Player>
  /** What is mostly spoken; empty where everybody meets. */
  language: string
  /** Players in it on a usual evening. */
  crowd: number
  /** Those of the others who talk here. */
  regulars: Player[]
  /** The newest first. */
  messages: Message[]
}

const rooms = new Map<number, Room>()
let nextRoom = 100_201
// Beyond 2^53, as the operator's own are.
let nextMessage = 1_790_000_000_000_060_011n

/** What the others speak at home. */
const HOME: Record<string, string> = { PH: 'fil', IN: 'hi', ID: 'id', VN: 'vi', BR: 'pt', MX: 'es', TH: 'th' }
export const languageOf = (player: Player) => HOME[player.areaCode] ?? 'en'

function regularsOf(id: number, language: string) {
  if (id === GLOBAL) return people
  const { next } = chance(id)
  const fits = people.filter((player) => !language || languageOf(player) === language)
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
  ['Barkada ng Bayan', 0, 'fil', people[0]!],
  ['Turma do Pix', 3, 'pt', people[11]!],
  ['Nusantara', 0, 'id', people[7]!],
  ['Cricket and Slots', 10, 'hi', people[5]!],
  ['Siam Spins', 1, 'th', people[15]!],
  ['Maras Corner', 4, '', first!],
]
for (const [i, [name, at, language, owner]] of PRIVATE.entries()) {
  const tag = tabs[at]!
  const game = gamesFor({ tagSlug: tag.slug })[i + 1] ?? null
  addRoom({ name, type: 2, tag, game, language, owner, crowd: 74 - i * 11 })
}

/** The channels that a player has subscribed to. */
export const subscriptionsOf = (player: Player): Set<Room> =>
  (player.more.channels ??= new Set(
    player === first ? allRooms().filter(({ name }) => /^(Slots L|Crash|Maras)/.test(name)) : [],
  ))

export function roomOf(id: unknown): Room {
  const room = rooms.get(Number(id))
  if (!room) throw new Refusal(500, 'This channel does not exist')
  return room
}

/** Until when a player may not speak in a room. */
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

/** What happens now, not what a room that was asleep catches up on. */
export const isLive = (time: number) => time > Date.now() - 5000

/** Says something in a room, to everybody there who does not ignore the sender. */
export function post(room: Room, sender: Player, data: Message['data'], time = Date.now()): Message {
  const message = { id: nextMessage++, time, sender, data }
  room.messages.unshift(message)
  room.messages.length = Math.min(room.messages.length, KEPT)
  const { type, payload } = frameOf(room, message)
  const key = String(room.id)
  if (isLive(time))
    push(type, payload, (line) => line.rooms.has(key) && !ignores(playerById(line.player), sender))
  return message
}

export const historyOf = (room: Room, viewer: Player | null, size: number) =>
  room.messages
    .filter(({ sender }) => !ignores(viewer, sender))
    .slice(0, size)
    .map((message) => frameOf(room, message, viewer))

/** The players of the app who listen now. */
export const listenersOf = (room: Room): Player[] => [
  ...new Set(playersIn(String(room.id)).flatMap((id) => playerById(id) ?? [])),
]
export const isHeard = (room: Room) => playersIn(String(room.id)).length > 0

/** How many are in a room: it breathes, and the app's own players count. */
export function onlineIn(room: Room) {
  const hour = Date.now() / HOUR
  const breath = 1 + 0.2 * Math.sin((hour / 12) * Math.PI + room.id) + 0.02 * Math.sin(hour * 90 + room.id)
  return Math.round(room.crowd * breath) + playersIn(String(room.id)).length
}
