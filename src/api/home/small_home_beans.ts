import { type Id, id, integer, list, number, of, or, record, text, truth } from '@/kernel/record'

/** Of the notice centre. */
export class UnReadCount extends record({
  messageCount: number,
  noticeCount: number,
  messageAttachmentCount: number,
}) {}

/** A jackpot amount pushed for the home counter. */
export class JackpotInfo extends record({
  currency: text,
  jackpotActivityId: id,
  remainReward: text,
  type: integer,
}) {}

export class JackpotTotalBean extends record({ currency: text, jackpotTotalAmount: text }) {}

export class NameList extends record({ language: text, name: text }) {}

/** A tab of the chat's channel filter. */
export class HomeChatTabBean extends record({
  id,
  // Left out of what is written when it is absent.
  nameList: or(list(of(NameList)), undefined),
  slug: text,
  isVideoType: truth,
}) {}

/** A choice of the chat's form for a new channel. */
export class SlugIdBean {
  constructor(
    readonly name: string,
    readonly slug: string,
    readonly id: Id,
  ) {}

  toJson() {
    return { name: this.name, slug: this.slug, id: this.id }
  }
}
