import { NameList } from '@/api/home/small_home_beans'
import { sane } from '@/common/texts/sane_text'
import { readJson } from '@/kernel/json'
import { id, integer, list, of, type Reader, record, text, truth } from '@/kernel/record'

/** A record within a JSON text. */
const written =
  <T>(read: Reader<T | null>): Reader<T | null> =>
  (json, key) => {
    const value = text(json, key)
    return value === null ? null : read(readJson(value), key)
  }

export class LastMsgData extends record({ message: sane(text), type: text }) {}

/** What was said last in a channel. */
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
  data: written(of(LastMsgData)),
}) {}

export class OnlinePlayerlist extends record({
  id,
  headImg: text,
  username: sane(text),
  vipLevel: integer,
}) {}

export class ChannelListRecords extends record({
  /** The key of its room on the push channel, too. */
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
  onlinePlayerlist: list(written(of(OnlinePlayerlist))),
  /** Of its tag. */
  nameList: list(of(NameList)),
  tagSlug: text,
  tagId: integer,
  isVideoType: truth,
}) {
  subscribed = true
  /** It is the room that the player is in. */
  isCurrent = false
}

export class ChannelRecordsBean extends record({ records: list(of(ChannelListRecords)) }) {}
