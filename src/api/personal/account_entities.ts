import { sane } from '@/common/texts/sane_text'
import { id, integer, list, of, record, text } from '@/kernel/record'

/** A player whom the player ignores in chat. */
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
  /** Names the session; never shown. */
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

/** Of every switch, 0 is on and anything else off. */
export class PrivacyEntity extends record({
  emailMarketingStatus: integer,
  hideGames: integer,
  hideRecord: integer,
  hideStatistics: integer,
  hideStatus: integer,
  rainStatus: integer,
}) {}
