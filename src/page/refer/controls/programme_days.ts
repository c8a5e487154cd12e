import { readIsoDate, yearMonthDay } from '@/common/dates/date_texts'
import { RecordUtil, serverDay } from '@/common/dates/record_util'
import { serverNow } from '@/kernel/server_time'

// The programme counts by the days of the server's clock. A range names these, so that none counts twice.

/** The day that it is there. */
export const programmeToday = () => readIsoDate(serverDay(serverNow()))

/** A range of days, as queries send it. */
export const timesOf = (begin: Date, end: Date): [begin: string, end: string] => [
  RecordUtil.timeToStartTimeStr(begin),
  `${yearMonthDay(end)} 23:59:59`,
]
