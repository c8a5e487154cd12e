/*
 * Reports taps on the bottom bar without waiting for the result.
 */
import { ReportEvent } from '@/api/report/report_event'

export class RootReportEvent {
  static bottomBarClick = (page: string) => void ReportEvent.submit('bottom_bar_click', { arg: { page } })
}
