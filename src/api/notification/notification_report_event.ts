import { ReportEvent } from '@/api/report/report_event'

/** The analytics events of the notifications page, spelt as the server expects them. */
export class NotificationReportEvent {
  static noticeClick = () => void ReportEvent.submit('Notice_click')
  static messagesClick = () => void ReportEvent.submit('Messages_click')
  static noticeMonomerClick = () => void ReportEvent.submit('Notice_Monomer_click')
  static markReadClick = () => void ReportEvent.submit('Mark_Read_click')
  static messagesMonomerClick = () => void ReportEvent.submit('Messages_Monomer_click')
  static receiveMessagesClick = () => void ReportEvent.submit('Receive_Messages_click')
}
