import { callApi } from '@/network/call_api'
import { InviteDepositBonusConfigBean, ReferFourRatioBean } from './agent_beans'
import { InvitationSummaryBean } from './invitation_summary_bean'

const path = (name: string) => `/api/web/inviteAndBetCommission/${name}`

/** The server calls for the bonuses that the player gets for inviting friends. */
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

  /** Claims all available bonuses. */
  static async receive() {
    await callApi(path('receive'), {}, null)
  }
}
