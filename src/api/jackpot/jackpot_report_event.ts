import { ReportEvent } from '@/api/report/report_event'

/** The analytics events of the jackpot pages, spelt as the server expects them. */
export class JackpotReportEvent {
  static jackpotInto = (referrer: string) =>
    void ReportEvent.submit('jackpot_into', {
      arg: { referrer, jackpot_entrance: '点击', jackpot_activity_type: 'ranking', jackpot_id: '' },
    })

  static jackpotBannerClick = (
    referrer: 'game' | 'jackpot',
    jackpotId: string,
    activityType: 'ranking' | 'draw',
  ) =>
    void ReportEvent.submit('jackpot_banner_click', {
      arg: { referrer, jackpot_id: jackpotId, jackpot_activity_type: activityType },
    })
}
