import { any, id, integer, list, of, or, record, text, truth } from '@/kernel/record'

/** A past push notification, as the server lists it. */
export class NoticeModel extends record({
  id,
  createBy: text,
  createTime: text,
  playerId: integer,
  /** 0: unread. */
  status: integer,
  tid: integer,
  type: text,
  updateBy: text,
  updateTime: text,
  amount: any,
  data: any,
}) {
  override toJson() {
    return { ...super.toJson(), amount: undefined }
  }
}

/** A message's texts in one language. */
export class MessageData extends record({ context: text, language: text, sing: text, title: text }) {}

/** A message of the operator, perhaps with a reward. */
export class MessageModel extends record({
  amount: text,
  createBy: text,
  createTime: text,
  currency: text,
  expireTime: text,
  id,
  isAttachment: truth,
  messageConfigId: id,
  playerId: integer,
  playerUsername: text,
  /** 0 unread, 1 read, 2 read with its reward unclaimed, 3 claimed. */
  status: integer,
  tid: integer,
  updateBy: text,
  updateTime: text,
  waterMultiple: text,
  data: or(list(of(MessageData)), undefined),
}) {}
