import { callApi } from '@/network/call_api'
import { InviteDepositBonusConfigBean, ReferFourRatioBean } from './agent_beans'
import { InvitationSummaryBean } from './invitation_summary_bean'

const path = (name: string) => `/api/web/inviteAndBetCommission/${name}`

/** What inviting friends brings, and the claim of it. */
export class InvitationRepository {
  static async summary() {
    return InvitationSummaryBean.fromJson(await callApi(path('summary')))
  }

  static async inviteAndDepositBonusConfig() {
    return InviteDepositBonusConfigBean.fromJson(await callApi(path('inviteAndDepositBonusConfig')))
  }

  static async getReferFourRatio() {
    return ReferFourRatioBean.fromJson(await callApi(path('getReferFourRatio')))
  }

  /** Pays out all that can be claimed. */
  static async receive() {
    await callApi(path('receive'), {}, null)
  }
}
