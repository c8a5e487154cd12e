/*
 * Loads the programme's figures from three sources and shows them together or not at all. The
 * bonus and the ratio are kept here, while the summary stays in the `standing` controller. A new
 * token runs `_begin()`, which shows stored figures if there are any and then calls `load()`; a
 * successful load stores the new ones for next time. `viewState` tells how far this has come, and
 * decides whether a failed load replaces the page with an error.
 */
import { InviteDepositBonusConfigBean, ReferFourRatioBean } from '@/api/refer/agent_beans'
import { InvitationRepository } from '@/api/refer/invitation_repository'
import { InvitationSummaryBean } from '@/api/refer/invitation_summary_bean'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { latest } from '@/kernel/requests'
import { isRefusal } from '@/network/response'
import { session } from '@/session/session'
import { Claim } from './claim'

const SUMMARY = 'ReferEranInvitationSummaryCacheKey'
const BONUS = 'ReferEranInvitationBonusCacheKey'
const RATIO = 'ReferEranInvitationRatioCacheKey'

/** The page about the referral programme: what it pays at each agent level, and what the player has earned. */
export class Invitation extends Controller {
  viewState = ViewState.initializing
  bonus = new InviteDepositBonusConfigBean()
  ratio = new ReferFourRatioBean()
  readonly standing = locator.find('ReferEranInvitationController')
  /**
   * Must stay below `standing`, because fields are initialised in their order.
   */
  readonly claim = this.part(new Claim(this.standing))

  private readonly _user = locator.find('UserService')
  private readonly _newest = latest()

  /** The player's level in the referral programme; -1 for a guest, so that no level is highlighted. */
  get agentLevel() {
    return session.isLoggedIn ? (this.standing.summary.agentLevel ?? 1) : -1
  }

  override onInit() {
    // `immediate` makes this the first load too, so no separate call is needed.
    this.watch(
      () => session.user.token,
      () => this._begin(),
      { immediate: true },
    )
    EventBusUtils.listen({ updateLocale: () => void this.load() })
  }

  override async onReturn() {
    // While initializing, a load is already under way; after an error, `retry()` starts the next
    // one.
    if (this.viewState === ViewState.idle) await this.load()
  }

  private _begin() {
    // Must precede `_restore()`, which changes the state to `idle` if it finds figures.
    this.viewState = ViewState.initializing
    this._restore()
    void this.load()
  }

  retry() {
    this.viewState = ViewState.initializing
    void this.load()
  }

  async load() {
    const { inviteAndDepositBonusConfig, getReferFourRatio } = InvitationRepository
    try {
      // The summary is skipped in the callback because `standing.load()` stores it itself.
      await this._newest(
        Promise.all([this.standing.load(), inviteAndDepositBonusConfig(), getReferFourRatio()]),
        ([, bonus, ratio]) => {
          this.bonus = bonus
          this.ratio = ratio
          this.viewState = ViewState.idle
          this._keep()
        },
      )
    } catch (error) {
      // If the connection fails, the figures that are shown already stay.
      if (isRefusal(error) || this.viewState !== ViewState.idle) this.viewState = ViewState.error
    }
  }

  /** Shows the figures that were stored for this player. */
  private _restore() {
    const summary = this._user.getUserCache(SUMMARY, (json) => InvitationSummaryBean.fromJson(json))
    const bonus = this._user.getUserCache(BONUS, (json) => InviteDepositBonusConfigBean.fromJson(json))
    const ratio = this._user.getUserCache(RATIO, (json) => ReferFourRatioBean.fromJson(json))
    // If one of the three is missing, the page keeps waiting for `load()`.
    if (!summary || !bonus || !ratio) return
    this.bonus = bonus
    this.ratio = ratio
    this.viewState = ViewState.idle
    // A summary with a currency has been loaded already, so the stored one mustn't replace it.
    if (!this.standing.summary.currency) this.standing.summary = summary
  }

  private _keep() {
    if (!session.isLoggedIn) return
    this._user.setUserCache(SUMMARY, this.standing.summary)
    this._user.setUserCache(BONUS, this.bonus)
    this._user.setUserCache(RATIO, this.ratio)
  }
}
