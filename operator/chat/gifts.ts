import { desk } from '../areas/cashier_desk'
import { type Call, loggedIn, Refusal } from '../core'
import { book, convert, money } from '../money'
import { people } from '../people'
import type { Player } from '../players'
import { round } from '../wallet/channels'
import type { Coins } from '../wallet/entries'
import { onTip, rain, type Tip, tip } from '../wallet/gifts'
import { ledgerOf } from '../wallet/ledger'
import { allRooms, listenersOf, post, type Room, roomOf } from './rooms'

type Caught = NonNullable<Coins['receivers']>

/** Who gets wet: first whoever is in the room with the app, then the others, those who talk there before all. */
function playersIn(room: Room) {
  const dry = (player: Player) => player.more.privacy?.rainStatus === 0
  const talking = room.messages.map(({ sender }) => sender).filter((player) => people.includes(player))
  const all = new Set([...listenersOf(room), ...talking, ...room.regulars, ...people])
  return [...all].filter((player) => !dry(player))
}

export const showTip = (
  room: Room,
  { sender, receiver, currency, amount }: Omit<Tip, 'roomId'>,
  time?: number,
) => post(room, sender, { type: 'chat_tip', username: receiver.username, currency, amount }, time)

function showRain(room: Room, sender: Player, currency: string, caught: Caught, time?: number) {
  const receivePlayers = caught.map(({ player, amount }) => ({
    playerId: String(player.id),
    playerVipLevel: String(player.vipLevel),
    isManage: room.managers.has(player),
    username: player.username,
    areaCurrency: player.areaCurrency,
    areaMoney: convert(amount, currency, player.areaCurrency),
  }))
  post(room, sender, { type: 'chat_rain', currency, receivePlayers }, time)
}

/** Told who gave, and who got something. */
type Thanks = (room: Room, giver: Player, receivers: Player[]) => void
const listeners: Thanks[] = []
export const onGift = (listener: Thanks) => void listeners.push(listener)
const given: Thanks = (...gift) => listeners.forEach((tell) => tell(...gift))

onTip((one) => {
  const room = allRooms().find(({ id }) => id === Number(one.roomId))
  // It is booked, wherever it came from.
  if (!room) return
  showTip(room, one)
  given(room, one.sender, [one.receiver])
})

/** Shares an amount out in a room. The room sees it once it is booked, whatever becomes of the answer. */
export function letRain(call: Call) {
  const sender = loggedIn(call)
  const room = roomOf(call.body.roomId)
  const { coins } = ledgerOf(sender)
  const [last] = coins
  try {
    rain(call, playersIn(room))
  } finally {
    const [booked] = coins
    if (booked && booked !== last) {
      const { currency, receivers = [] } = booked
      showRain(room, sender, currency, receivers)
      given(
        room,
        sender,
        receivers.map(({ player }) => player),
      )
    }
  }
}

/** One of the others gives money, who never runs out of it. Somebody who has not played enough keeps it. */
function give(sender: Player, currency: string, amount: string, body: object, how: (call: Call) => void) {
  // What the desk has in store is meant for the player.
  if (desk.refuse || desk.lose) return
  book(sender, currency, amount)
  try {
    how({ player: sender, body: { currency, money: amount, ...body } } as unknown as Call)
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    book(sender, currency, `-${amount}`)
  }
}

export function tipFromOther(room: Room, sender: Player, receiver: Player, dollars: number) {
  const currency = receiver.areaCurrency
  const amount = round(dollars, currency)
  const body = { isPublic: true, receivePlayerUsername: receiver.username, roomId: room.id }
  give(sender, currency, amount, body, tip)
}

export function rainFromOther(room: Room, sender: Player, dollars: number, peopleTotal: number) {
  const currency = sender.areaCurrency
  give(sender, currency, round(dollars, currency), { peopleTotal, roomId: room.id }, letRain)
}

/** What was given among the others while nobody was there: only the cards are left of it. */
export function pastGift(room: Room, sender: Player, receivers: Player[], dollars: number, time: number) {
  const [receiver] = receivers
  const currency = sender.areaCurrency
  const amount = round(dollars, currency)
  if (receivers.length === 1)
    return void showTip(room, { sender, receiver: receiver!, currency, amount }, time)
  const share = money(Number(amount) / receivers.length, currency)
  showRain(
    room,
    sender,
    currency,
    receivers.map((player) => ({ player, amount: share })),
    time,
  )
}
