import { settings } from '../areas/cashier_settings'
import { type Call, loggedIn, Refusal } from '../core'
import { book, convert, money } from '../money'
import { bots } from '../bots'
import type { Player } from '../players'
import { round } from '../wallet/channels'
import type { Coins } from '../wallet/entries'
import { onTip, rain, type Tip, tip } from '../wallet/gifts'
import { ledgerOf } from '../wallet/ledger'
import { allRooms, listenersOf, post, type Room, roomOf } from './rooms'

type Caught = NonNullable<Coins['receivers']>

/**
 * The players who may get a part of a rain: first the real ones in the room, then made-up ones, beginning with those
 * who talk there.
 */
function rainReceivers(room: Room) {
  const dry = (player: Player) => player.more.privacy?.rainStatus === 0
  const talking = room.messages.map(({ sender }) => sender).filter((player) => bots.includes(player))
  const all = new Set([...listenersOf(room), ...talking, ...room.regulars, ...bots])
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

/** Called with the giver of a tip or rain, and with all who got a part. */
type GiftListener = (room: Room, giver: Player, receivers: Player[]) => void
const listeners: GiftListener[] = []
export const onGift = (listener: GiftListener) => void listeners.push(listener)
const announceGift: GiftListener = (...gift) => listeners.forEach((listener) => listener(...gift))

onTip((one) => {
  const room = allRooms().find(({ id }) => id === Number(one.roomId))
  // The money has been moved, but there is no room to show it in.
  if (!room) return
  showTip(room, one)
  announceGift(room, one.sender, [one.receiver])
})

/** Shares an amount among the players of a room. The room also sees it if the answer to the sender gets lost. */
export function letRain(call: Call) {
  const sender = loggedIn(call)
  const room = roomOf(call.body.roomId)
  const { coins } = ledgerOf(sender)
  const [last] = coins
  try {
    rain(call, rainReceivers(room))
  } finally {
    const [booked] = coins
    if (booked && booked !== last) {
      const { currency, receivers = [] } = booked
      showRain(room, sender, currency, receivers)
      announceGift(
        room,
        sender,
        receivers.map(({ player }) => player),
      )
    }
  }
}

/** Lets a made-up player give money, which he gets just for that. If the gift is refused, the money is taken back. */
function give(sender: Player, currency: string, amount: string, body: object, how: (call: Call) => void) {
  // Tests want the next order of the real player to fail. Until then, made-up players give nothing.
  if (settings.refuse || settings.lose) return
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

/** Shows a gift in the invented past of a room. No money is moved. */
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
