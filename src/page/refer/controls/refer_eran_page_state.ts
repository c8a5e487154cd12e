import { RecordUtil } from '@/common/dates/record_util'
import { State } from '@/kernel/controller'
import { programmeToday, timesOf } from './programme_days'

/** The days that a list covers: today, until the player chooses others. */
export class ReferEranPageState extends State {
  beginTime = programmeToday()
  endTime = this.beginTime

  get timeFormater() {
    const begin = RecordUtil.timeToMMDDYYYY(this.beginTime)
    const end = RecordUtil.timeToMMDDYYYY(this.endTime)
    return begin === end ? begin : `${begin} - ${end}`
  }

  /** As queries send them. */
  get times() {
    return timesOf(this.beginTime, this.endTime)
  }
}
