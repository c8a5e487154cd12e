import { dataOf } from '@/network/data_of'
import { InviteDepositBonusConfigBean, ReferFourRatioBean } from './agent_beans'
import { InvitationSummaryBean } from './invitation_summary_bean'

const path = (name: string) => `/api/web/inviteAndBetCommission/${name}`

/** What inviting friends brings, and the claim of it. */
export class InvitationRepository {
  static async summary() {
    return InvitationSummaryBean.fromJson(await dataOf(path('summary')))
  }

  static async inviteAndDepositBonusConfig() {
    return InviteDepositBonusConfigBean.fromJson(await dataOf(path('inviteAndDepositBonusConfig')))
  }

  static async getReferFourRatio() {
    return ReferFourRatioBean.fromJson(await dataOf(path('getReferFourRatio')))
  }

  /** Pays out all that can be claimed. */
  static async receive() {
    await dataOf(path('receive'), {}, null)
  }
}
