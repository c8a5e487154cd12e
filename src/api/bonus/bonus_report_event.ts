/*
 * Submits analytics events for clicks on bonus cards, without waiting for the result.
 */
import { ReportEvent } from '@/api/report/report_event'
import type { BonusTaskBean } from './bonus_beans'

/**
 * Both values are sent as strings, so type 7 arrives as "7".
 */
const report = (event: string, { id, taskType }: Pick<BonusTaskBean, 'id' | 'taskType'>) =>
  void ReportEvent.submit(event, { arg: { task_id: String(id), task_type: String(taskType) } })

/** The analytics events of the bonus cards, spelt as the server expects them. */
export class BonusReportEvent {
  static bonusClaimClickCount = (task: BonusTaskBean) => report('bonus_claim_click_count', task)
  static bonusGotoClickCount = (task: BonusTaskBean) => report('bonus_goto_click_count', task)
  static bonusInfoClickCount = (task: BonusTaskBean) => report('bonus_info_click_count', task)

  /**
   * Concerns no single task, so it's sent without `arg`.
   */
  static bonusDetailsClickCount = () => void ReportEvent.submit('bonus_details_click_count')
}
