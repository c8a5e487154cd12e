import { Refusal } from '../core'
import { book } from '../money'
import { allPlayers, type Player } from '../players'
import { DAY, HOUR, timeText } from '../records'

interface Notice {
  id: bigint
  type: string
  data: unknown
  time: number
  isRead: boolean
}

interface Message {
  id: bigint
  time: number
  /** 0 unread, 1 read, 2 read with its reward unclaimed, 3 claimed. */
  status: 0 | 1 | 2 | 3
  reward?: { amount: string; currency: string }
  title: string
  context: string
}

// Beyond 2^53, as the operator's own are.
let nextId = 1_780_000_000_000_040_021n

const isFirst = (player: Player) => player === allPlayers()[0]
const ago = (hours: number) => Date.now() - hours * HOUR

export const noticesOf = (player: Player): Notice[] =>
  (player.more.notices ??= isFirst(player)
    ? [
        [2, 'push_recharge_success', { amount: '1000', currency: 'PHP' }],
        [7, 'push_tip_receive', { amount: '50', currency: 'PHP', sendPlayerUsername: 'KuyaBenjo' }],
        [31, 'push_vip_level_up', { level: 3 }],
        [32, 'push_vip_reward_generate', {}],
        [80, 'push_cash_success', { amount: '2400', currency: 'PHP' }],
        [150, 'push_recharge_success', { amount: '50', currency: 'USDT' }],
      ].map(([hours, type, data], i) => ({
        id: nextId++,
        type,
        data,
        time: ago(hours as number),
        isRead: i > 1,
      }))
    : [])

export const messagesOf = (player: Player): Message[] =>
  (player.more.messages ??= [
    ...(isFirst(player)
      ? [
          {
            id: nextId++,
            time: ago(5),
            status: 0,
            reward: { amount: '20', currency: 'PHP' },
            title: 'A gift for your week',
            context: 'You played on five days in a row. Here is a little something for the next round.',
          },
          {
            id: nextId++,
            time: ago(52),
            status: 1,
            title: 'New live tables are open',
            context: 'Three roulette rooms and a dragon tiger table have joined the live casino.',
          },
        ]
      : []),
    {
      id: nextId++,
      time: ago(isFirst(player) ? 700 : 0),
      status: isFirst(player) ? 1 : 0,
      title: 'Welcome to Kelvo',
      context: 'Good to have you here. If you ever need help, live support is open day and night.',
    },
  ])

export const noticeRow = (player: Player) => (notice: Notice) => ({
  id: notice.id,
  createTime: timeText(notice.time),
  playerId: player.id,
  status: notice.isRead ? 1 : 0,
  tid: 10,
  type: notice.type,
  data: notice.data,
})

export const messageRow = (player: Player) => (message: Message) => ({
  id: message.id,
  createTime: timeText(message.time),
  expireTime: timeText(message.time + 30 * DAY),
  playerId: player.id,
  playerUsername: player.username,
  status: message.status,
  tid: 10,
  isAttachment: Boolean(message.reward),
  amount: message.reward?.amount,
  currency: message.reward?.currency,
  waterMultiple: '1',
  data: [{ language: 'en', title: message.title, context: message.context, sing: 'The Kelvo team' }],
})

export function messageOf(player: Player, id: string | null): Message {
  const message = messagesOf(player).find((one) => String(one.id) === id)
  if (!message) throw new Refusal(500, 'This message does not exist')
  return message
}

export function readMessage(message: Message) {
  if (message.status === 0) message.status = message.reward ? 2 : 1
}

export function claimReward(player: Player, message: Message) {
  if (!message.reward || message.status === 3) throw new Refusal(500, 'There is nothing to claim')
  book(player, message.reward.currency, message.reward.amount)
  message.status = 3
}

export function unread(player: Player) {
  const messages = messagesOf(player)
  return {
    noticeCount: noticesOf(player).filter(({ isRead }) => !isRead).length,
    messageCount: messages.filter(({ status }) => status === 0).length,
    messageAttachmentCount: messages.filter(({ reward, status }) => reward && status !== 3).length,
  }
}
