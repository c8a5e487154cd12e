import { State } from '@/kernel/controller'
import type { Id } from '@/kernel/record'

/** The data of the first-deposit bonus. */
export class FirstDepositState extends State {
  /** The server's response about the bonus. Empty until it has loaded. */
  firstDepositTask: Record<string, unknown> = {}
  firstDepositAnimation = false
  /** The highest bonus that the player can get, in percent of his deposit. */
  firstDepositRatioText = '100%'
  firstDepositBonusRatio = 0
  /** The games that are NOT locked while the bonus is running. All games are allowed if this is empty or `[-1]`. */
  lockGameIds: Id[] = []
}
