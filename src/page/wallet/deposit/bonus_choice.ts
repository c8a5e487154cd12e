import type { BonusDepositBean } from '@/api/bonus/deposit_bonus_beans'
import { State } from '@/kernel/controller'
import type { Id } from '@/kernel/record'

export const WITHOUT = 'without'
/** Stands for the chosen bonus if the player has opened the wallet to get a bonus that has ended. */
export const GONE = 'gone'
/** The id of the chosen bonus, one of the two constants above, or `null` before the player has chosen. */
export type Choice = Id | typeof WITHOUT | typeof GONE | null

export const idOf = ({ taskPushId }: BonusDepositBean) => taskPushId ?? 0

/** The bonuses that the next deposit can bring, and the one that the player has chosen. */
export class BonusChoice extends State {
  detailList: BonusDepositBean[] = []
  chosen: Choice = null

  /** Until the player chooses, the first card is ticked for which `_isSuggested` returns `true`. */
  constructor(protected readonly _isSuggested: (card: BonusDepositBean) => boolean) {
    super()
  }

  /** The ticked bonus. */
  get card(): BonusDepositBean | undefined {
    const { chosen, detailList } = this
    return detailList.find(chosen === null ? this._isSuggested : (card) => idOf(card) === chosen)
  }
  get isWithout() {
    return this.chosen === WITHOUT
  }
  /** The chosen bonus is no longer offered. */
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
