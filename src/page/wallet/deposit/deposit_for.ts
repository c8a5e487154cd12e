import type { TaskType } from '@/api/bonus/task_rules'
import { navigator } from '@/kernel/navigator'
import type { Id } from '@/kernel/record'

/** A bonus that the player wants to deposit for. */
export interface WantedOffer {
  taskType: TaskType
  /** Without one, any of its kind will do. */
  taskId?: Id | null
  /** It may be earned by any deposit, and then there is no card to choose. */
  mayLackCard?: boolean
}

/** Whatever leads to a deposit for an offer goes this way: the wallet then takes the offer, with the amount that it needs. */
export function depositFor(offer: WantedOffer) {
  const { page } = navigator
  if (page?.name === '/wallet') navigator.replace(page, '/wallet', { offer })
  else navigator.toNamed('/wallet', { offer })
}
