import { ReportEvent } from '@/api/report/report_event'

const report = (event: string, arg?: Record<string, string | number>) =>
  void ReportEvent.submit(event, arg && { arg })

/** The analytics events of the prize wheel, spelt as the server expects them. */
export class TurntableReportEvent {
  static spinHomePageVisit = () => report('spin_home_page_visit')
  static spinHomePageStay = (seconds: number) => report('spin_home_page_stay', { times: seconds })
  static spinHomePageRefer = () => report('spin_home_page_refer&earn_click')
  static spinHomePageRuleClick = () => report('spin_home_page_rule_click')
  static spinHomePageHistoryClick = () => report('spin_home_page_history_click')
  static spinHomePageSpinClick = () => report('spin_home_page_spin_click')
  static spinHomePageInviteFriendsClick = () => report('spin_home_page_invite_friends_click')
  static spinHomePageCashOutClick = () => report('spin_home_page_cash_out_click')
  static spinHomePageRecordListClick = (tab: number) =>
    report('spin_home_page_record_list_click', { spin_type: tab ? 'helper_tab' : 'record_tab' })
  static cashOutClick = () => report('cash_out_click', { spin_type: 'invite friends' })
  static spinCashOutClick = () => report('spin_cash_out_visit')
  static spinDepositPageVisit = () => report('spin_deposit_page_visit')
  static spinDepositPageClick = () => report('spin_deposit_page_click')
  static spinBasicGoldVisit = () => report('spin_basic_gold_visit')
  static spinBasicGoldChoice = (box: number) =>
    report('spin_basic_gold_choice', { basic_gold_is_receive: box })
}
