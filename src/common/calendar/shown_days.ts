import { State } from '@/kernel/controller'
import { addDays, recordTime } from '../dates/date_texts'
import { RecordUtil } from '../dates/record_util'
import { type Clock, todayBy } from '../dates/server_days'
import type { DateRange } from './record_calendar'

/** The days that a list of records covers: a range that the player has chosen, or the last few days up to today. */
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

  /** "03/28/2025 - 03/31/2025" */
  get text() {
    return [this.startDate, this.endDate].map(RecordUtil.timeToMMDDYYYY).join(' - ')
  }

  /**
   * Returns the first and the last second of these days, for a request. After midnight, the new day is only included
   * once page 1 is reloaded. So all pages of the list cover the same days.
   */
  timesOf(page: number): [begin: string, end: string] {
    const today = todayBy(this.clock)
    // Sets `_today` only if the day has changed. Each change of `_today` reloads the list, which calls this method.
    if (page === 1 && +today !== +this._today) this._today = today
    const { clock, startDate, endDate } = this
    return clock === 'server'
      ? [RecordUtil.timeToStartTimeStr(startDate), RecordUtil.timeToEndTimeStr(endDate)]
      : [recordTime(+startDate), recordTime(+addDays(endDate, 1) - 1000)]
  }
}
