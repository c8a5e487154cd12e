// The chat: rooms, channels, managers, reports, slash commands, translation and GIFs. Made-up players talk in the rooms.
// Tests and measurements can change that:
//
//   POST /operator/chat          { "pace": 0 }             how much they talk: 0 not at all, 1 calmly, 5 a lot
//                                { "turnover": "20" }      what must be bet before chatting, in US dollars
//                                { "channels": false }     no new channels; also "translation", "rules", "rain"
//   POST /operator/chat/happen   { "event": "rain" }       what happens now: talk, gif, bet, jackpot, tip or rain
//   POST /operator/chat/burst    { "each": 50, "lasting": 10 }   50 messages a second, for 10 seconds
//   POST /operator/chat/appoint  { "username": "LuckyMara" }     makes a player a manager
//   POST /operator/chat/mute     { "username": "LuckyMara", "lasting": 60000 }   for so many milliseconds; 0 unmutes
//
// All but the first accept a "channelId". Without one, they mean the global room.
import { type Call, loggedIn, Page, Refusal, serve } from '../core'
import { channelRow, create, findRooms, remaining, tagNames } from '../chat/channels'
import { findGifs, gifOf } from '../chat/gifs'
import { letRain } from '../chat/gifts'
import { advance, burst, type EventName, happen, pace } from '../chat/life'
import { translate } from '../chat/phrases'
import { GLOBAL, globalRoom, historyOf, onlineIn, reportsOf, roomOf, subscriptionsOf } from '../chat/rooms'
import { appoint, managerRow, mute, mutePlayer, send, strategies, switches, unmute } from '../chat/speaking'
import { gameById } from '../games/catalogue'
import { tabs } from '../games/tabs'
import { playerNamed } from '../bots'
import { pageOf } from '../records'
import { once } from '../repeats'
import { mailCode } from '../wallet/checks'
import { limits, MAX_PEOPLE, MIN_PEOPLE, NEEDED_BETS, rainFrom } from '../wallet/gifts'
import { ignoredBy } from './personal'

const PATH = '/api/web/chatChannel'

const pageIn = ({ current, size }: Call['body']) => ({ current: Number(current), size: Number(size) })

function known(username: unknown) {
  const player = playerNamed(String(username ?? ''))
  if (!player) throw new Refusal(500, 'This player does not exist')
  return player
}

function ignore(call: Call) {
  const player = loggedIn(call)
  const target = known(call.body.targetUsername)
  if (target === player) throw new Refusal(500, 'You cannot ignore yourself')
  const ignored = ignoredBy(player)
  if (!ignored.some((one) => one.target === target)) ignored.unshift({ target, time: Date.now() })
}

function report(call: Call) {
  const player = loggedIn(call)
  // Read from the text: the id is too long for a JavaScript number.
  const [, id] = /"msgId":(\d+)/.exec(String(call.raw)) ?? []
  const message = roomOf(call.body.channelsId).messages.find((one) => String(one.id) === id)
  if (!message) throw new Refusal(500, 'This message does not exist')
  if (!/^[0-7](,[0-7])*$/.test(call.body.violationType)) throw new Refusal(500, 'Please say why')
  reportsOf(player).add(message.id)
}

/** The slash commands with their arguments, in the order of their list. */
const COMMANDS = [
  ['rain'],
  ['tip', '[username]'],
  ['user', '[username]'],
  ['bet', '[bet ID]'],
  ['ignore', '[username]'],
  ['unignore', '[username]'],
  ['bonus'],
  ['spin'],
  ['vip'],
  ['refer'],
].map(([name, paramTip = ''], i, { length }) => ({ name, icon: name, paramTip, serialNum: length - i }))

/** The languages for translations, by the names that the app uses. */
const SPOKEN = 'English|简体中文|हिन्दी|Português|Indonesian|العربية|Español|Tiếng Việt|ไทย|ភាសាខ្មែរ'.split(
  '|',
)

const gifRow =
  (host = 'localhost') =>
  ({ id, title }: { id: string; title: string }) => {
    const picture = (file: string, size: number) => {
      const webp = `http://${host}/api/gifs/media/${id}/${file}.webp`
      return { url: webp, webp, width: String(size), height: String(size) }
    }
    return {
      type: 'gif',
      id,
      title,
      images: { original: picture('giphy', 240), fixed_width: picture('200w', 200) },
    }
  }

function gifs({ query, headers }: Call) {
  const [offset, limit] = [Number(query.get('offset')), Number(query.get('limit')) || 25]
  const found = findGifs(query.get('q') ?? '')
  const data = found.slice(offset, offset + limit).map(gifRow(headers.host))
  const pagination = { total_count: found.length, count: data.length, offset }
  return new Page('application/json', JSON.stringify({ data, pagination, meta: { status: 200, msg: 'OK' } }))
}

serve({
  // Rooms
  [`POST ${PATH}/lastMessageList`]: ({ body, player }) => {
    const room = roomOf(body.channelId)
    advance(room)
    return historyOf(room, player, Number(body.pageSize) || 100)
  },
  [`POST ${PATH}/sendTextMessage`]: once(send),
  [`POST ${PATH}/onlineCount`]: ({ body }) => onlineIn(roomOf(body.channelId)),
  [`POST ${PATH}/active-player`]: ({ body, player }) => {
    const { messages, regulars } = roomOf(body.channelId)
    const names = [...messages.map(({ sender }) => sender), ...regulars]
      .filter((one) => one !== player)
      .map(({ username }) => username)
    return [...new Set(names)].slice(0, 50)
  },
  [`POST ${PATH}/strategyStatus`]: strategies,
  [`POST ${PATH}/msgReport`]: report,

  // Channels
  [`POST ${PATH}/global`]: () => channelRow(globalRoom),
  [`POST ${PATH}/list`]: ({ body }) => pageOf(findRooms(body).map(channelRow), pageIn(body)),
  [`POST ${PATH}/subscribe/list`]: (call) =>
    pageOf([...subscriptionsOf(loggedIn(call))].map(channelRow), pageIn(call.body)),
  [`POST ${PATH}/subscribe`]: (call) => {
    subscriptionsOf(loggedIn(call)).add(roomOf(call.body.channelId))
  },
  [`POST ${PATH}/unsubscribe`]: (call) => {
    const isGone = subscriptionsOf(loggedIn(call)).delete(roomOf(call.body.channelId))
    if (!isGone) throw new Refusal(500, 'You have not subscribed to this channel')
  },
  [`POST ${PATH}/tabSlug`]: () =>
    tabs.map((tab) => ({
      id: tab.id,
      nameList: tagNames(tab),
      slug: tab.slug,
      isVideoType: tab.slug === 'live-casino',
    })),
  [`POST ${PATH}/create`]: create,
  [`POST ${PATH}/getRemainChannelCount`]: remaining,
  'POST /api/web/game/getTagSlugByGameIds': ({ body }) => {
    const games = [body.baseIds].flat().flatMap((id) => gameById(Number(id)) ?? [])
    return tabs.filter(({ holds }) => games.some(holds)).map(({ slug }) => slug)
  },

  // Managers and ignored players
  [`POST ${PATH}/manager`]: ({ body, player }) => managerRow(roomOf(body.channelId), player),
  [`POST ${PATH}/mute`]: mute,
  [`POST ${PATH}/unmute`]: unmute,
  [`POST ${PATH}/ignore`]: ignore,
  [`POST ${PATH}/isIgnore`]: (call) => {
    const named = playerNamed(String(call.body.targetUsername))
    return ignoredBy(loggedIn(call)).some(({ target }) => target === named)
  },

  // Commands and translation
  [`POST ${PATH}/chatCmd/list`]: () => COMMANDS,
  'POST /api/web/player/findByUsername': ({ body }) => {
    const player = playerNamed(String(body.username ?? ''))
    return player && { id: player.id, username: player.username }
  },
  [`POST ${PATH}/translate`]: ({ body }) => {
    const translation = translate(String(body.text ?? ''), body.targetLanguage)
    if (!translation) throw new Refusal(500, 'This text cannot be translated')
    return translation
  },
  [`POST ${PATH}/translate/language`]: ({ player }) =>
    SPOKEN.map((language, i) => ({
      id: i + 1,
      language,
      serialNum: i + 1,
      status: language === (player?.more.translatesInto ?? 'English') ? 1 : 0,
    })),
  [`POST ${PATH}/translate/setLanguage`]: (call) => {
    if (!SPOKEN.includes(call.body.language)) throw new Refusal(500, 'This language is not offered')
    loggedIn(call).more.translatesInto = call.body.language
  },

  // Money rain
  [`POST ${PATH}/rain-config`]: () => ({
    list: limits,
    needWater: NEEDED_BETS,
    status: switches.rain,
    minPeople: MIN_PEOPLE,
    maxPeople: MAX_PEOPLE,
  }),
  [`POST ${PATH}/rainCheck`]: (call) => {
    roomOf(call.body.roomId)
    rainFrom(call)
  },
  [`POST ${PATH}/rain`]: letRain,
  [`POST ${PATH}/sendRedRainEmail`]: mailCode({ isGuarded: false }),

  // GIFs
  'GET /api/gifs/v1/gifs/search': gifs,
  'GET /api/gifs/v1/gifs/trending': gifs,
  'GET /api/gifs/media/:id/:file.webp': async ({ params }) => {
    const gif = await gifOf(params.id!, params.file === 'giphy' ? 240 : 200)
    if (!gif) throw new Refusal(404, 'Not found')
    return gif
  },

  // For tests and for trying things by hand

  /** Sets how much the sample players say (`{ "pace": 0 }`: nothing), and what the chat offers, such as `"rain": false`. */
  'POST /operator/chat': ({ body: { pace: value = pace.value, ...changes } }) => {
    pace.value = value
    return { pace: value, ...Object.assign(switches, changes) }
  },
  'POST /operator/chat/happen': ({ body: { channelId = GLOBAL, event } }) =>
    happen(roomOf(channelId), event as EventName),
  'POST /operator/chat/burst': ({ body: { channelId = GLOBAL, each = 50, lasting = 10 } }) =>
    burst(roomOf(channelId), each, lasting),
  'POST /operator/chat/appoint': ({ body: { channelId = GLOBAL, username } }) =>
    appoint(known(username), roomOf(channelId)),
  'POST /operator/chat/mute': ({ body: { channelId = GLOBAL, username, lasting = 60_000 } }) =>
    mutePlayer(known(username), roomOf(channelId), lasting),
})
