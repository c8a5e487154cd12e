import { State } from '@/kernel/controller'
import { addDays, recordTime } from '../dates/date_texts'
import { RecordUtil } from '../dates/record_util'
import { type Clock, todayBy } from '../dates/server_days'
import type { DateRange } from './record_calendar'

/** The days that a list of records covers: those chosen, or so many before today, also when the page stays open over night. */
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

  /** As queries send them. All pages of a list cover what its first one does. */
  timesOf(page: number): [begin: string, end: string] {
    const today = todayBy(this.clock)
    // The same day would be news to a list that is made anew for other days, and would ask for ever.
    if (page === 1 && +today !== +this._today) this._today = today
    const { clock, startDate, endDate } = this
    return clock === 'server'
      ? [RecordUtil.timeToStartTimeStr(startDate), RecordUtil.timeToEndTimeStr(endDate)]
      : [recordTime(+startDate), recordTime(+addDays(endDate, 1) - 1000)]
  }
}
