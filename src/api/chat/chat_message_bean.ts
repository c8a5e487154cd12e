import { sane } from '@/common/texts/sane_text'
import { any, type Id, list, map, number, of, type Reader, record, text, truth } from '@/kernel/record'
import { gifAddress } from './gif_address'

/** Reads a whole number. Decimals are dropped: 12.7 is read as 12. */
const whole: Reader<number | null> = (json, key) => {
  const value = number(json, key)
  return value === null ? null : Math.trunc(value)
}
const wholeId: Reader<Id | null> = (json, key) => (typeof json === 'bigint' ? json : whole(json, key))

export enum MessageType {
  text = 'text',
  gif = 'gif',
  tip = 'tip',
  rain = 'rain',
  gameBet = 'gameBet',
  jackpotCard = 'jackpotCard',
}

/** A player who got a share of the money that another player gave away in the chat. */
export class ChatReceivePlayers extends record({
  isManage: truth,
  nickname: sane(text),
  playerId: text,
  playerVipLevel: text,
  username: sane(any),
  areaCurrency: text,
  areaMoney: any,
  hide: any,
}) {}

/** The content of a message. Which fields are set depends on the kind of message. */
export class PlayloadDatas extends record({
  blacklist: list(any),
  type: text,
  /** The text of the message; for a GIF, "gif:" and its id. */
  message: sane(text),
  currency: text,
  playerId: any,
  playerVipLevel: text,
  playerUsername: sane(text),
  isManage: truth,
  amount: any,
  isManger: truth,
  betInfo: text,
  betMoney: any,
  betResult: text,
  betTimeLong: any,
  gameName: sane(text),
  gameNo: text,
  gamePlace: text,
  gameType: number,
  hide: number,
  icon: text,
  img: text,
  multiple: any,
  orderNo: text,
  settleTimeLong: any,
  slug: text,
  totalWinLoss: any,
  receivePlayers: list(of(ChatReceivePlayers)),
  rewardId: wholeId,
  jackpotActivityName: text,
  jackpotActivityId: wholeId,
  jackpotType: whole,
  rewardLevel: whole,
  ranking: whole,
  rewardCurrency: text,
  rewardAmount: any,
  tagSlugList: list(text),
  username: sane(text),
  vipLevel: whole,
  waterReward: any,
  wins: number,
  gameId: any,
  gameCode: any,
}) {}

export class Payload extends record({
  chatRoomId: text,
  createBy: sane(text),
  createTime: text,
  data: of(PlayloadDatas),
  isManage: truth,
  msgReport: any,
  nickname: sane(text),
  playerId: any,
  playerVipLevel: text,
  playerUsername: sane(text),
  playerHeadImg: text,
  id: any,
  channelsId: whole,
  isShowMore: truth,
}) {}

/** The author of a message. Authors with the same `playerId` are the same player. */
export class ChatUser extends record({
  playerId: text,
  playerHeadImg: text,
  playerUsername: sane(text),
  customProperties: map,
  playerVipLevel: text,
  isManage: truth,
}) {}

let made = 0

export class ChatMessageBean extends record({ payload: of(Payload), type: text }) {
  /** Identifies the message's row in the list, because two messages can have the same id. */
  readonly key = made++
  messageType = MessageType.text
  text: string | null = null
  /** Milliseconds since the epoch. */
  utcTime: number | null = null
  user: ChatUser | null = null

  // The fields below are the state of the message's row in the chat

  isSelected = false
  /** Whether the row has already played its opening animation. */
  hasAppeared = false
  /** Whether the author is muted. `null` until that is known, or if the player may not mute anybody in this room. */
  muteState: boolean | null = null
  canTranslate = true
  showTranslation = false
  translatedText = ''
  translateCount = 0

  getGifUrl() {
    const said = this.text ?? this.payload?.data?.message ?? ''
    return gifAddress(said.split(':')[1] ?? '')
  }
}
