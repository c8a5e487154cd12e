import { RecordCalendar } from '@/common/calendar/record_calendar'
import { RecordUtil } from '@/common/dates/record_util'
import { State } from '@/kernel/controller'

/** The days that a list covers: today, until the player chooses others. */
export class ReferEranPageState extends State {
  beginTime = new Date()
  endTime = new Date()
  isCalendarOpen = false

  get timeFormater() {
    const begin = RecordUtil.timeToMMDDYYYY(this.beginTime)
    const end = RecordUtil.timeToMMDDYYYY(this.endTime)
    return begin === end ? begin : `${begin} - ${end}`
  }

  /** As queries send them. */
  get times(): [begin: string, end: string] {
    return [RecordUtil.timeToStartTimeStr(this.beginTime), RecordUtil.timeToEndTimeStr(this.endTime)]
  }

  /** Opens the calendar; tells whether the player has confirmed a choice. */
  async choose(): Promise<boolean> {
    this.isCalendarOpen = true
    const chosen = await RecordCalendar.show(this.beginTime, this.endTime)
    this.isCalendarOpen = false
    if (!chosen) return false
    this.beginTime = chosen.startDate
    this.endTime = chosen.endDate
    return true
  }
}
