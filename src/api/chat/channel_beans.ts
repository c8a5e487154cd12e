import { NameList } from '@/api/home/small_home_beans'
import { sane } from '@/common/texts/sane_text'
import { readJson } from '@/kernel/json'
import { id, integer, list, of, type Reader, record, text, truth } from '@/kernel/record'

/** Reads a field whose value is a text with JSON in it. */
const jsonText =
  <T>(read: Reader<T | null>): Reader<T | null> =>
  (json, key) => {
    const value = text(json, key)
    return value === null ? null : read(readJson(value), key)
  }

export class LastMsgData extends record({ message: sane(text), type: text }) {}

/** The latest message in a chat channel. */
export class LastMsg extends record({
  channelsId: integer,
  createBy: sane(text),
  createTime: text,
  id: text,
  playerUsername: sane(text),
  playerHeadImg: text,
  tid: integer,
  playerId: id,
  type: text,
  data: jsonText(of(LastMsgData)),
}) {}

export class OnlinePlayerlist extends record({
  id,
  headImg: text,
  username: sane(text),
  vipLevel: integer,
}) {}

export class ChannelListRecords extends record({
  /** The chat channel's id. The web socket uses the same id to subscribe to the channel's messages. */
  id: integer,
  tid: integer,
  playerId: id,
  /** 1 official, 2 private. */
  type: integer,
  onlineCount: integer,
  subscribeCount: integer,
  basicNum: integer,
  gameId: id,
  gameName: sane(text),
  createTime: text,
  lastSpeakTime: text,
  name: sane(text),
  playerHeadImg: text,
  lastMsg: of(LastMsg),
  onlinePlayerlist: list(jsonText(of(OnlinePlayerlist))),
  /** The name of the channel's tag (`tagSlug`) in several languages. */
  nameList: list(of(NameList)),
  tagSlug: text,
  tagId: integer,
  isVideoType: truth,
}) {
  subscribed = true
  /** Whether the player is in this chat channel now. */
  isCurrent = false
}

export class ChannelRecordsBean extends record({ records: list(of(ChannelListRecords)) }) {}
