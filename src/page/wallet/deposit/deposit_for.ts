import type { TaskType } from '@/api/bonus/task_rules'
import { navigator } from '@/kernel/navigator'
import type { Id } from '@/kernel/record'

/** A bonus that the player wants to deposit for. */
export interface WantedOffer {
  taskType: TaskType
  /** The id of the wanted bonus. If absent, any bonus of the type `taskType` will do. */
  taskId?: Id | null
  /**
   * `true`: any deposit brings this bonus, so the wallet needn't list it. Otherwise, if the wallet doesn't list the
   * bonus, it has ended.
   */
  mayLackCard?: boolean
}

/** Opens the wallet, ticks this bonus, and fills in the smallest amount that brings it. */
export function depositFor(offer: WantedOffer) {
  const { page } = navigator
  if (page?.name === '/wallet') navigator.replace(page, '/wallet', { offer })
  else navigator.toNamed('/wallet', { offer })
}
