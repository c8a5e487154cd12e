import { type Id, id, integer, list, number, of, or, record, text, truth } from '@/kernel/record'

/** How many push notifications and messages of the operator the player hasn't read. */
export class UnReadCount extends record({
  messageCount: number,
  noticeCount: number,
  messageAttachmentCount: number,
}) {}

/** A jackpot's new amount, which the server pushes for the counter on the home page. */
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
  // An absent list stays `undefined`, so that the record's JSON leaves it out too.
  nameList: or(list(of(NameList)), undefined),
  slug: text,
  isVideoType: truth,
}) {}

/** An option in the form for a new chat channel. */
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
