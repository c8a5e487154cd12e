import type { JackpotListBean, RankingData, RewardListData } from '@/api/jackpot/jackpot_bean'
import { ViewState } from '@/common/status/view_state'
import { State } from '@/kernel/controller'

export enum KxJackpotStatus {
  active,
  finished,
}

export class JackpotState extends State {
  jackpotList: JackpotListBean[] = []
  jackpotStatus = KxJackpotStatus.active
  currentIndex = 0
  isLoadingJackpot = false
  /** The list could not be loaded the last time. */
  hasFailed = false
  /** Why the server has not given it. */
  refusal = ''
  /** For the home page: the first places of a ranking, and of a draw the latest winners. */
  rankingList: RankingData[] = []
  rewardList: RewardListData[] = []

  get currentJackpot(): JackpotListBean | null {
    return this.jackpotList[this.currentIndex] ?? null
  }

  /** What is left in the pool of the current activity; pushes keep it up to date. */
  get jackpotAmount() {
    return this.currentJackpot?.roundTotalBonus ?? '0'
  }

  get viewState() {
    if (this.jackpotList.length) return ViewState.idle
    if (this.isLoadingJackpot) return ViewState.busy
    return this.hasFailed ? ViewState.error : ViewState.empty
  }
}
