import { sane } from '@/common/texts/sane_text'
import { id, integer, list, of, record, text } from '@/kernel/record'

/** Somebody whose chat messages the player ignores. */
export class BlackRecords extends record({
  channelId: integer,
  id,
  playerId: integer,
  targetPlayerId: integer,
  targetPlayerUsername: sane(text),
  targetPlayerVipLevel: integer,
  tid: integer,
  createTime: text,
  targetPlayerHeadImg: text,
}) {}

export class BlackListEntity extends record({
  records: list(of(BlackRecords)),
  total: integer,
  size: integer,
  current: integer,
  pages: integer,
}) {}

export class SessionsRecords extends record({
  id: text,
  ipAddress: text,
  lastLoginTimeLong: integer,
  loginDeviceCode: text,
  loginDeviceSys: text,
  loginIp: text,
  /** 1: still logged in. */
  loginStatus: integer,
  playerId: integer,
  sysVersion: text,
  timeout: integer,
  /** Identifies the session. It is never shown. */
  token: text,
  username: text,
}) {}

export class SessionsEntity extends record({
  current: integer,
  pages: integer,
  records: list(of(SessionsRecords)),
  size: integer,
  total: integer,
}) {}

/** The player's privacy switches. 0 means on, anything else means off. */
export class PrivacyEntity extends record({
  emailMarketingStatus: integer,
  hideGames: integer,
  hideRecord: integer,
  hideStatistics: integer,
  hideStatus: integer,
  rainStatus: integer,
}) {}
