import { State } from '@/kernel/controller'
import type { Id } from '@/kernel/record'

/** The first-deposit bonus: what it offers, and which games play it through. */
export class FirstDepositState extends State {
  /** As the server describes it; empty without one. */
  firstDepositTask: Record<string, unknown> = {}
  firstDepositAnimation = false
  /** The best bonus, in percent. */
  firstDepositRatioText = '100%'
  firstDepositBonusRatio = 0
  /** The games that the bonus allows; -1 alone stands for all of them. */
  lockGameIds: Id[] = []
}
