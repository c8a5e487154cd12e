import type { BonusDepositBean } from '@/api/bonus/deposit_bonus_beans'
import { State } from '@/kernel/controller'
import type { Id } from '@/kernel/record'

export const WITHOUT = 'without'
/** The player came for an offer that isn't there any more. */
export const GONE = 'gone'
/** The id of a card, "Without Bonus", or `null` before the player has chosen. */
export type Choice = Id | typeof WITHOUT | typeof GONE | null

export const idOf = ({ taskPushId }: BonusDepositBean) => taskPushId ?? 0

/** The bonus for the next deposit. Only the player changes what he has chosen; no other card takes its place. */
export class BonusChoice extends State {
  detailList: BonusDepositBean[] = []
  chosen: Choice = null

  /** `_isSuggested`: which cards may be ticked before the player has chosen; the first of them is. */
  constructor(private readonly _isSuggested: (card: BonusDepositBean) => boolean) {
    super()
  }

  /** The ticked card. */
  get card(): BonusDepositBean | undefined {
    const { chosen, detailList } = this
    return detailList.find(chosen === null ? this._isSuggested : (card) => idOf(card) === chosen)
  }
  get isWithout() {
    return this.chosen === WITHOUT
  }
  /** The chosen card is no longer offered. */
  get isGone() {
    return this.chosen !== null && !this.isWithout && !this.card
  }

  forget() {
    this.detailList = []
    this.chosen = null
  }

  remove(card: BonusDepositBean) {
    this.detailList = this.detailList.filter((one) => idOf(one) !== idOf(card))
  }
}
