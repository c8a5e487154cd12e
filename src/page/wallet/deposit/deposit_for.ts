import type { TaskType } from '@/api/bonus/task_rules'
import { navigator } from '@/kernel/navigator'
import type { Id } from '@/kernel/record'

/** A bonus that the player wants to deposit for. */
export interface WantedOffer {
  taskType: TaskType
  /** Absent: any bonus of this type will do. */
  taskId?: Id | null
  /** Any deposit earns this bonus. So if the wallet has no card for it, the player isn't told that it has ended. */
  mayLackCard?: boolean
}

/** Opens the wallet with this bonus chosen, and with the amount that it needs filled in. */
export function depositFor(offer: WantedOffer) {
  const { page } = navigator
  if (page?.name === '/wallet') navigator.replace(page, '/wallet', { offer })
  else navigator.toNamed('/wallet', { offer })
}
