import { navigator } from '@/kernel/navigator'
import type { Clock } from '../dates/server_days'

/** Whole days, each at its local midnight; the same day twice for a single one. */
export interface DateRange {
  startDate: Date
  endDate: Date
}

export class RecordCalendar {
  /** Has the player choose the days of a list of records; gives nothing when they stay as they were. */
  static show(
    startDate?: Date | null,
    endDate?: Date | null,
    /** Runs as soon as the player clears the range, which leaves the calendar open. */
    onReset?: () => void,
    /** Whose today it is. */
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
