import { InvitationSummaryBean } from '@/api/refer/invitation_summary_bean'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { latest, shared } from '@/kernel/requests'
import { callApi } from '@/network/call_api'
import { onPlayerReset, session } from '@/session/session'

declare module '@/kernel/locator' {
  interface Controllers {
    ReferEranInvitationController: ReferEranInvitationController
  }
}

/** What the player has earned by inviting friends. */
export class ReferEranInvitationController extends Controller {
  summary = new InvitationSummaryBean()
  /** The index of the question whose answer is shown; -1 if none is. The answer stays open until the next visit. */
  faqExpandedIndex = 0
  private readonly _newest = latest()

  get hasAvailableBonus() {
    return Number(this.summary.avaliableTotalBonus) > 0
  }

  override onInit() {
    onPlayerReset(() => {
      this._newest.drop()
      this.load.drop()
      this.summary = new InvitationSummaryBean()
    })
    EventBusUtils.listen({ login: () => void this.fetchInvitationData() })
    void this.fetchInvitationData()
  }

  async fetchInvitationData() {
    try {
      await this.load()
    } catch {
      // If loading fails, the old figures stay until the next visit.
    }
  }

  /** Loads the figures; throws if that fails. A guest has none. */
  readonly load = shared(async () => {
    if (!session.isLoggedIn) return
    await this._newest(callApi('/api/web/inviteAndBetCommission/summary'), (summary) => {
      this.summary = InvitationSummaryBean.fromJson(summary)
    })
  })
}
