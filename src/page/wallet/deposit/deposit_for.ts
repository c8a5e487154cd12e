import type { TaskType } from '@/api/bonus/task_rules'
import { navigator } from '@/kernel/navigator'
import type { Id } from '@/kernel/record'

/** A bonus that the player wants to deposit for. */
export interface WantedOffer {
  taskType: TaskType
  /** The id of the wanted bonus. If absent, any bonus of the type `taskType` will do. */
  taskId?: Id | null
  /**
   * Whether any deposit earns this bonus, so that it needs no card in the wallet. For other bonuses, a missing card
   * means that they have ended.
   */
  mayLackCard?: boolean
}

/** Opens the wallet with this bonus chosen, and with the amount that it needs filled in. */
export function depositFor(offer: WantedOffer) {
  const { page } = navigator
  if (page?.name === '/wallet') navigator.replace(page, '/wallet', { offer })
  else navigator.toNamed('/wallet', { offer })
}
