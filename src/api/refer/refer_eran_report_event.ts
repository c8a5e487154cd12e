/*
 * Reports clicks on the referral pages as analytics events. Each member passes its fixed event
 * name to one helper, which submits it without handing back a result to wait for.
 */
import { ReportEvent } from '@/api/report/report_event'

/**
 * Without `arg` the second argument is `undefined`, not an object with an empty `arg`.
 */
const report = (event: string, arg?: Record<string, string>) => void ReportEvent.submit(event, arg && { arg })

/** The analytics events of the referral programme, spelt as the server expects them. */
export class ReferEranReportEvent {
  static referInvitationClick = () => report('refer_invitation_click')
  static referMydataClick = () => report('refer_mydata_click')
  static referAlldataClick = () => report('refer_alldata_click')
  static referSubordinatedataClick = () => report('refer_subordinatedata_click')
  static referInvitebonusClick = () => report('refer_invitebonus_click')
  static referDepositbonusClick = () => report('refer_depositbonus_click')
  static referCommissionClick = () => report('refer_commission_click')
  static referRecordClick = () => report('refer_record_click')
  static referShareClick = () => report('refer_share_click')
  static referGrcodesaveClick = () => report('refer_qrcodesave_click')
  /**
   * Needs the key from its caller, so it can't be used directly as a click handler like the
   * others.
   */
  static referThirdpartyClick = (key: string) => report('refer_thirdparty_click', { key })
  static referLinkcopyClick = () => report('refer_linkcopy_click')
}
