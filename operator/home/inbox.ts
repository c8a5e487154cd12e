/*
 * Keeps the notifications and messages of each player and shapes them into API rows. Both lists
 * live in `player.more` and are filled at first access, so other code must reach them through
 * `noticesOf` and `messagesOf`. New entries go to the front. A message changes its status through
 * `readMessage` and `claimReward`, and the latter also books the reward to the player.
 */
import { Refusal } from '../core'
import { book } from '../money'
import { allPlayers, type Player } from '../players'
import { DAY, HOUR, timeText } from '../records'

interface Notice {
  /**
   * Notices and messages draw from one counter, so no two share an id. `JSON.stringify` throws on
   * a bigint, so rows need a conversion before they become JSON.
   */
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
  /**
   * Without a reward, a message goes from unread straight to 1 and can't be claimed.
   */
  reward?: { amount: string; currency: string }
  /** Title and content by language. */
  texts: Record<string, [title: string, context: string]>
}

// Too long for a JavaScript number, like the ids of the real operator.
let nextId = 1_780_000_000_000_040_021n

/**
 * Compares the object itself, so a copy of the first player doesn't count.
 */
const isDemoPlayer = (player: Player) => player === allPlayers()[0]
const ago = (hours: number) => Date.now() - hours * HOUR

/** The demo player's sample notifications: how many hours ago, the type, and its data. */
const NEWS: [number, string, Record<string, unknown>][] = [
  [2, 'push_recharge_success', { amount: '1000', currency: 'PHP' }],
  [7, 'push_tip_receive', { amount: '50', currency: 'PHP', sendPlayerUsername: 'KuyaBenjo' }],
  [9, 'push_rain_receive', { areaCurrency: 'PHP', areaMoney: '12.5', sendPlayerUsername: 'AteLorna' }],
  [31, 'push_vip_level_up', { level: 3 }],
  [32, 'push_vip_reward_generate', {}],
  [55, 'push_free_spin_receive_reward', { amount: '15', currency: 'PHP' }],
  [80, 'push_cash_success', { amount: '2400', currency: 'PHP' }],
  [84, 'push_cash_return', { amount: '0.0015', currency: 'BTC' }],
  [103, 'push_jackpot_share_fission', { activityName: 'Weekend Pool', amount: '88', currency: 'PHP' }],
  [121, 'push_tg_red_packet_receive', { data: [{ currency: 'USDT', amount: '0.5' }] }],
  [150, 'push_recharge_success', { amount: '50', currency: 'USDT' }],
  [700, 'push_notice_register_email', { username: 'LuckyMara' }],
]

/**
 * The samples are made once, and their times stay fixed from then on. An empty list isn't nullish,
 * so `??=` keeps it. The first two rows of `NEWS` start unread.
 */
export const noticesOf = (player: Player): Notice[] =>
  (player.more.notices ??= isDemoPlayer(player)
    ? NEWS.map(([hours, type, data], i) => ({ id: nextId++, type, data, time: ago(hours), isRead: i > 1 }))
    : [])

/**
 * Going through `noticesOf` creates the samples first if needed, so the new notice lands in front
 * of them.
 */
export const addNotice = (player: Player, type: string, data: unknown) =>
  noticesOf(player).unshift({ id: nextId++, type, data, time: Date.now(), isRead: false })

const WELCOME: Message['texts'] = {
  en: [
    'Welcome to Kelvo',
    'Good to have you here. Set up your account in a few minutes: confirm your e-mail address, choose a picture, and have a look at the bonus centre, where the first tasks are waiting. If you ever need help, live support is open day and night.',
  ],
  zh: [
    '欢迎来到 Kelvo',
    '很高兴见到你。验证邮箱、选择头像，然后去奖金中心看看首批任务。在线客服全天候为你服务。',
  ],
}
const GIFT: Message['texts'] = {
  en: [
    'A gift for your week',
    'You played on five days in a row. Here is a little something for the next round.',
  ],
  zh: ['本周礼物', '你已连续五天上线，送你一点小心意，祝下一局好运。'],
}
const TABLES: Message['texts'] = {
  en: [
    'New live tables are open',
    'Three roulette rooms and a dragon tiger table have joined the live casino.',
  ],
  zh: ['全新真人桌台开放', '真人娱乐场新增三间轮盘房和一张龙虎桌。'],
}
const THANKS: Message['texts'] = {
  en: ['Thank you for your feedback', 'Your ideas help us. This one is on us.'],
  zh: ['感谢你的反馈', '你的建议对我们很有帮助，这份奖励送给你。'],
}

/**
 * The newest message comes first, as in `addMessage`, which puts new ones at the front.
 */
function sampleMessages(player: Player): Message[] {
  const message = (
    hours: number,
    status: Message['status'],
    texts: Message['texts'],
    reward?: Message['reward'],
  ) => ({ id: nextId++, time: ago(hours), status, texts, reward })
  // Other players get just the welcome, unread and dated at the moment their list is first used.
  if (!isDemoPlayer(player)) return [message(0, 0, WELCOME)]
  return [
    message(5, 0, GIFT, { amount: '20', currency: 'PHP' }),
    message(52, 1, TABLES),
    message(400, 3, THANKS, { amount: '1.5', currency: 'USDT' }),
    message(700, 1, WELCOME),
  ]
}

export const messagesOf = (player: Player): Message[] => (player.more.messages ??= sampleMessages(player))

export const addMessage = (player: Player, texts: Message['texts'], reward?: Message['reward']) =>
  messagesOf(player).unshift({ id: nextId++, time: Date.now(), status: 0, texts, reward })

/**
 * Takes the player first, so that the result can be passed to `map`. `data` must not be null or
 * undefined, because its `areaMoney` is read for each type of notice.
 */
export const noticeRow = (player: Player) => (notice: Notice) => ({
  id: notice.id,
  createTime: timeText(notice.time),
  playerId: player.id,
  status: notice.isRead ? 1 : 0,
  tid: 10,
  type: notice.type,
  // For a part of a rain, the API has the amount here, too.
  amount: (notice.data as { areaMoney?: string }).areaMoney,
  data: notice.data,
})

/**
 * The expiry is worked out from the time of the message and isn't stored. The demo player's
 * welcome, 700 hours old at first, has 20 of its 720 hours left.
 */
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
  data: Object.entries(message.texts).map(([language, [title, context]]) => ({
    language,
    title,
    context,
    sing: 'The Kelvo team',
  })),
})

export function messageOf(player: Player, id: string | null): Message {
  // Compares as text, since the id arrives as a string and would lose digits as a number. A null
  // id matches nothing and is refused.
  const message = messagesOf(player).find((one) => String(one.id) === id)
  if (!message) throw new Refusal(500, 'This message does not exist')
  return message
}

export function readMessage(message: Message) {
  // Only an unread message changes, so reading it again never brings a claimed reward back to 2.
  if (message.status === 0) message.status = message.reward ? 2 : 1
}

export function claimReward(player: Player, message: Message) {
  // Status 3 is refused so that a reward is paid only once. An unread message can be claimed
  // directly, going from 0 to 3.
  if (!message.reward || message.status === 3) throw new Refusal(500, 'There is nothing to claim')
  // Booked before the status changes: if `book` throws, the reward can still be claimed.
  book(player, message.reward.currency, message.reward.amount)
  message.status = 3
}

/**
 * An unread message with a reward counts in both message numbers. The demo player starts with 2
 * notices, 1 message and 1 attachment: the gift is open, while the reward for feedback is already
 * claimed.
 */
export function unread(player: Player) {
  const messages = messagesOf(player)
  return {
    noticeCount: noticesOf(player).filter(({ isRead }) => !isRead).length,
    messageCount: messages.filter(({ status }) => status === 0).length,
    messageAttachmentCount: messages.filter(({ reward, status }) => reward && status !== 3).length,
  }
}
