import { assign } from '@/kernel/assign'
import { JackpotReportEvent } from '@/api/jackpot/jackpot_report_event'
import type { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { getFavoutitesGameIds } from '@/api/lobby/favourite_game_ids'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { logger, LogLevel } from '@/kernel/logger'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { isRefusal } from '@/network/response'
import { session } from '@/session/session'
import { JackpotState, KxJackpotStatus } from './jackpot_state'

declare module '@/kernel/locator' {
  interface Controllers {
    JackpotController: JackpotController
  }
}

/** Sends a request of the `JackpotRepository`. Loads the code of that class first if needed. */
const ask = <T>(question: (server: JackpotRepository) => Promise<T>) =>
  JackpotController.server
    ? question(JackpotController.server)
    : import('@/api/jackpot/jackpot_repository').then((api) => question(new api.JackpotRepository()))

/** The jackpots of the player's area, each of which runs for a limited time. The one on screen is the current one. */
export class JackpotController extends Controller {
  /** The repository, as soon as a jackpot page has loaded its code. */
  static server?: JackpotRepository

  readonly state = new JackpotState()
  /** Only jackpots of the game with this id are loaded; 0 for all jackpots. */
  readonly currentGameId: number

  private readonly _newest = latest()
  private readonly _newestRanking = latest()
  private readonly _newestRewards = latest()

  constructor({ currentGameId = 0 } = {}) {
    super()
    this.currentGameId = currentGameId
  }

  override onInit() {
    EventBusUtils.listen({ updateLocale: () => void this.reloadData() })
  }

  /** Reloads the jackpots. `needIdxZero`: also goes back to the first one. */
  async reloadData({
    needIdxZero = false,
    status,
  }: { needIdxZero?: boolean; status?: KxJackpotStatus } = {}) {
    if (needIdxZero) this.state.currentIndex = 0
    await this.getJackpotList(status)
    void getFavoutitesGameIds()
  }

  /** Loads the running or the finished jackpots. If `status` has changed, the old list disappears at once. */
  async getJackpotList(status = this.state.jackpotStatus) {
    const { state } = this
    if (status !== state.jackpotStatus) assign(state, { jackpotStatus: status, jackpotList: [] })
    assign(state, { isLoadingJackpot: true, refusal: '' })
    const code = status === KxJackpotStatus.finished ? 2 : 0
    const { areaCurrency } = session.site
    try {
      const counts = await this._newest(
        ask((server) => server.jackpotList(areaCurrency, this.currentGameId, code)),
        (activities) => {
          const { currentIndex, currentJackpot } = state
          state.jackpotList = activities
          // If the player has swiped to a jackpot, it stays on screen, even if its position in the list has changed.
          const place = activities.findIndex(({ id }) => id === currentJackpot?.id)
          state.currentIndex = currentIndex && Math.max(0, place)
        },
      )
      if (!counts) return
      state.hasFailed = false
    } catch (error) {
      state.hasFailed = true
      // Only refusals are shown here. If the player is offline, the page shows that by itself.
      if (isRefusal(error)) KxToastWidget.showError((state.refusal = error.message))
      else logger.log(LogLevel.w, `The jackpots could not be loaded: ${String(error)}`)
    }
    state.isLoadingJackpot = false
  }

  refreshData = () => this.getJackpotList()

  /** Shows the running or the finished jackpots. */
  jackpotStatusSelect(status: KxJackpotStatus) {
    return this.reloadData({ needIdxZero: true, status })
  }

  /** Called when the player has swiped to another jackpot. */
  onPageChanged(index: number) {
    const { state } = this
    state.currentIndex = index
    const { id = 0, type } = state.currentJackpot ?? {}
    const referrer = this.currentGameId ? 'game' : 'jackpot'
    JackpotReportEvent.jackpotBannerClick(referrer, String(id), type === 1 ? 'ranking' : 'draw')
  }

  async getBettingRanking(activityId: Id) {
    const area = session.site.areaCurrency ?? ''
    await this._newestRanking(
      ask((server) => server.getBettingRanking(String(activityId), area, 1)),
      ({ records }) => (this.state.rankingList = records ?? []),
    )
  }

  async getRewardList(size: number, activityId: Id) {
    await this._newestRewards(
      ask((server) => server.getRewardList(size, activityId)),
      ({ records }) => (this.state.rewardList = records ?? []),
    )
  }

  /** Shows the jackpot with this id. */
  loadJackpotId(activityId: Id) {
    const { state } = this
    const index = state.jackpotList.findIndex(({ id }) => id === activityId)
    if (index >= 0) state.currentIndex = index
  }
}
