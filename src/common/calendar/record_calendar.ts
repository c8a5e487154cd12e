import { navigator } from '@/kernel/navigator'
import type { Clock } from '../dates/server_days'

/** The first and the last day, both as local midnight. They are equal for a single day. */
export interface DateRange {
  startDate: Date
  endDate: Date
}

export class RecordCalendar {
  /** Opens the calendar. Resolves with the chosen days, or with `undefined` if the player cancels. */
  static show(
    startDate?: Date | null,
    endDate?: Date | null,
    /** Called when the player clears the range; the calendar stays open. */
    onReset?: () => void,
    /** Whose clock decides which day is today: the phone's or the server's. */
    clock?: Clock,
  ) {
    return navigator.sheet(() => import('./calendar_view.vue'), {
      startDate,
      endDate,
      onReset,
      clock,
    })
  }
}
