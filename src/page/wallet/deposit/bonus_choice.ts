import type { BonusDepositBean } from '@/api/bonus/deposit_bonus_beans'
import { State } from '@/kernel/controller'
import type { Id } from '@/kernel/record'

export const WITHOUT = 'without'
/** The player has opened the wallet to deposit for a certain bonus, but this bonus has ended. */
export const GONE = 'gone'
/**
 * The player's choice: the id of a bonus, `WITHOUT` (none) or `GONE` (it has ended). `null`: he hasn't chosen yet.
 */
export type Choice = Id | typeof WITHOUT | typeof GONE | null

export const idOf = ({ taskPushId }: BonusDepositBean) => taskPushId ?? 0

/** The bonuses that the next deposit can bring, and the one that the player has chosen. */
export class BonusChoice extends State {
  detailList: BonusDepositBean[] = []
  chosen: Choice = null

  /** `_isSuggested`: whether a bonus may be ticked automatically. The first such bonus is, until the player chooses. */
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
  /** Whether the chosen bonus is no longer offered. */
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
