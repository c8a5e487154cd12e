import { ReferEranReportEvent as Report } from '@/api/refer/refer_eran_report_event'
import { Controller } from '@/kernel/controller'
import { Invitation } from './invitation/invitation'

declare module '@/kernel/locator' {
  interface Controllers {
    ReferEranController: ReferEranController
  }
}

/** The tabs of the page, in their order. */
export enum ReferEranType {
  Invitation,
  My_Data,
  All_Data,
  Subordinate_Data,
  Invite_Bous,
  Deposit_Bonus,
  Commission,
  Record,
}

const VISITS = [
  Report.referInvitationClick,
  Report.referMydataClick,
  Report.referAlldataClick,
  Report.referSubordinatedataClick,
  Report.referInvitebonusClick,
  Report.referDepositbonusClick,
  Report.referCommissionClick,
  Report.referRecordClick,
]

export class ReferEranController extends Controller {
  currentType = ReferEranType.Invitation
  readonly invitation = this.part(new Invitation())
  /** The height in pixels of the drawer with the totals of a list; 0 while it is closed. */
  totalsHeight = 0

  override onInit() {
    this.watch(
      () => this.currentType,
      (type) => {
        // Closes the keyboard of a search field, which would stay over the next tab.
        ;(document.activeElement as HTMLElement | null)?.blur()
        VISITS[type]!()
      },
    )
  }

  selectToPage(type: ReferEranType) {
    if (type === this.currentType) return
    this.currentType = type
    // Reports the visit once more, in addition to `onInit()`: the operator's statistics count each tap twice.
    VISITS[type]!()
  }
}
