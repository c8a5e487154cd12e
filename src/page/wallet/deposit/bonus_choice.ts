import type { BonusDepositBean } from '@/api/bonus/deposit_bonus_beans'
import { State } from '@/kernel/controller'
import type { Id } from '@/kernel/record'

export const WITHOUT = 'without'
/** What he has asked for is not offered any more. */
export const GONE = 'gone'
/** A card by its id, none of them, or nothing yet. */
export type Choice = Id | typeof WITHOUT | typeof GONE | null

export const idOf = ({ taskPushId }: BonusDepositBean) => taskPushId ?? 0

/** The bonus that goes with a deposit. */
export class BonusChoice extends State {
  detailList: BonusDepositBean[] = []
  /** Until the player chooses, the first card is offered. */
  chosen: Choice = null

  /** `_serves`: whether a card that he hasn't chosen is ticked. */
  constructor(private readonly _serves = () => true) {
    super()
  }

  get offered(): BonusDepositBean | undefined {
    const { chosen, detailList } = this
    return chosen === null ? detailList[0] : detailList.find((card) => idOf(card) === chosen)
  }
  /** The one that is ticked. */
  get card(): BonusDepositBean | undefined {
    return this.chosen === null && !this._serves() ? undefined : this.offered
  }
  get isWithout() {
    return this.chosen === WITHOUT
  }
  get isGone() {
    return this.chosen !== null && !this.isWithout && !this.offered
  }

  /** What stood ticked stays so. Once it is gone, no other one takes its place by itself. */
  offer(cards: BonusDepositBean[]) {
    const { card } = this
    this.detailList = cards
    if (card && (!this.card || idOf(this.card) !== idOf(card))) this.chosen = idOf(card)
  }
}
