import { State } from '@/kernel/controller'
import { addDays, recordTime } from '../dates/date_texts'
import { RecordUtil } from '../dates/record_util'
import { type Clock, todayBy } from '../dates/server_days'
import type { DateRange } from './record_calendar'

/** The days that a list of records covers: a chosen range, or the last few days, which move on at midnight. */
export class ShownDays extends State implements DateRange {
  private _today: Date

  constructor(
    private readonly _days: DateRange | number = 0,
    readonly clock: Clock = 'phone',
  ) {
    super()
    this._today = todayBy(clock)
  }

  get startDate() {
    return typeof this._days === 'number' ? addDays(this._today, -this._days) : this._days.startDate
  }

  get endDate() {
    return typeof this._days === 'number' ? this._today : this._days.endDate
  }

  /** "03/05/2025 - 03/09/2025" */
  get text() {
    return [this.startDate, this.endDate].map(RecordUtil.timeToMMDDYYYY).join(' - ')
  }

  /** The first and last second, as requests send them. Only page 1 moves on to a new day, so that all pages match. */
  timesOf(page: number): [begin: string, end: string] {
    const today = todayBy(this.clock)
    // Only if the day has changed: the list reloads whenever `_today` is set, and would call this again, endlessly.
    if (page === 1 && +today !== +this._today) this._today = today
    const { clock, startDate, endDate } = this
    return clock === 'server'
      ? [RecordUtil.timeToStartTimeStr(startDate), RecordUtil.timeToEndTimeStr(endDate)]
      : [recordTime(+startDate), recordTime(+addDays(endDate, 1) - 1000)]
  }
}
