import { sane } from '@/common/texts/sane_text'
import { any, type Id, list, map, number, of, type Reader, record, text, truth } from '@/kernel/record'
import { gifAddress } from './gif_address'

/** Takes 12.0 and 12.7 as 12. */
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

/** Who got a share of a money rain. */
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

/** What a message says; each kind fills fields of its own. */
export class PlayloadDatas extends record({
  blacklist: list(any),
  type: text,
  /** "gif:" and an id for a GIF. */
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

/** Who speaks. Two are the same person when their `playerId` texts are equal. */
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
  /** Of its row: two messages may come with one id. */
  readonly key = made++
  messageType = MessageType.text
  text: string | null = null
  /** Milliseconds since the epoch. */
  utcTime: number | null = null
  user: ChatUser | null = null

  // How its row stands

  isSelected = false
  /** It has grown in once. */
  hasAppeared = false
  /** Of its author: 0 not muted, 1 muted, 2 the viewer manages no room. */
  muteState: 0 | 1 | 2 = 0
  canTranslate = true
  showTranslation = false
  translatedText = ''
  translateCount = 0

  getGifUrl() {
    const said = this.text ?? this.payload?.data?.message ?? ''
    return gifAddress(said.split(':')[1] ?? '')
  }
}
