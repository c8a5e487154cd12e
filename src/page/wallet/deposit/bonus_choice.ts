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
  chosen: Choice = null

  get card(): BonusDepositBean | undefined {
    return this.detailList.find((card) => idOf(card) === this.chosen)
  }
  get isWithout() {
    return this.chosen === WITHOUT
  }
}
