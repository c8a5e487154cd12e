import { ShownDays } from '@/common/calendar/shown_days'
import { RecordUtil } from '@/common/dates/record_util'
import { todayBy } from '@/common/dates/server_days'

/** The days that a list covers: today, until the player chooses other days. */
export class ReferEranPageState extends ShownDays {
  get timeFormater() {
    const begin = RecordUtil.timeToMMDDYYYY(this.startDate)
    return begin === RecordUtil.timeToMMDDYYYY(this.endDate) ? begin : this.text
  }

  get isToday() {
    return this.startDate.getTime() === todayBy(this.clock).getTime()
  }
}
