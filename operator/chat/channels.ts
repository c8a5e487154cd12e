import { accountOf } from '../account/accounts'
import { type Call, loggedIn, Refusal } from '../core'
import { gameById } from '../games/catalogue'
import { tabs } from '../games/tabs'
import { timeText } from '../records'
import { advance } from './life'
import { addRoom, allRooms, globalRoom, lengthOf, onlineIn, type Room, subscriptionsOf } from './rooms'

/** How many channels a player may have. */
const MAX_CHANNELS = 3
const MAX_NAME_LENGTH = 20

export const tagNames = ({ names }: (typeof tabs)[number]) =>
  names.map(({ language, text }) => ({ language, name: text }))

export function channelRow(room: Room) {
  advance(room)
  const { tag, game, owner } = room
  const said = room.messages.find(({ data }) => data.message && !data.message.startsWith('gif:'))
  return {
    id: room.id,
    tid: 10,
    playerId: owner?.id ?? null,
    type: room.type,
    onlineCount: onlineIn(room),
    subscribeCount: room.crowd * 3,
    basicNum: room.crowd,
    gameId: game?.baseId ?? null,
    gameName: game?.name ?? null,
    createTime: timeText(room.time),
    lastSpeakTime: said ? timeText(said.time) : null,
    name: room.name,
    playerHeadImg: owner && accountOf(owner).headImg,
    lastMsg: said && {
      channelsId: room.id,
      createBy: said.sender.username,
      createTime: timeText(said.time),
      id: String(said.id),
      playerUsername: said.sender.username,
      playerHeadImg: accountOf(said.sender).headImg,
      tid: 10,
      playerId: said.sender.id,
      type: said.data.type,
      data: JSON.stringify({ message: said.data.message, type: said.data.type }),
    },
    onlinePlayerlist: room.regulars.slice(0, 5).map((player) =>
      JSON.stringify({
        id: player.id,
        headImg: accountOf(player).headImg,
        username: player.username,
        vipLevel: player.vipLevel,
      }),
    ),
    nameList: tag && tagNames(tag),
    tagSlug: tag?.slug ?? null,
    tagId: tag?.id ?? null,
    isVideoType: tag?.slug === 'live-casino',
  }
}

/** Finds channels by tag, and by a text: the name of the channel or its game, or the channel's number. */
export function findRooms({ search, tagId }: Call['body']) {
  const words = String(search ?? '')
    .trim()
    .toLowerCase()
  const fits = (room: Room) =>
    words
      ? String(room.id) === words ||
        [room.name, room.game?.name].some((name) => name?.toLowerCase().includes(words))
      : room !== globalRoom
  return allRooms()
    .filter((room) => fits(room) && (!tagId || room.tag?.id === Number(tagId)))
    .sort((a, b) => b.crowd - a.crowd)
}

const ownedBy = (call: Call) => allRooms().filter(({ owner }) => owner === loggedIn(call))
export const remaining = (call: Call) => Math.max(0, MAX_CHANNELS - ownedBy(call).length)

export function create(call: Call) {
  const owner = loggedIn(call)
  const name = String(call.body.name ?? '').trim()
  const game = gameById(Number(call.body.gameId))
  const tag = tabs.find(({ id }) => id === Number(call.body.tagId))
  if (!name || lengthOf(name) > MAX_NAME_LENGTH)
    throw new Refusal(500, `A channel's name has up to ${MAX_NAME_LENGTH} characters`)
  if (allRooms().some((room) => room.name.toLowerCase() === name.toLowerCase()))
    throw new Refusal(500, 'There is a channel of this name already')
  if (!game || !tag) throw new Refusal(500, 'Please choose a game and a category')
  if (!remaining(call)) throw new Refusal(500, 'You cannot create any more channels')
  const room = addRoom({ name, type: 2, owner, game, tag })
  subscriptionsOf(owner).add(room)
  return room.id
}
