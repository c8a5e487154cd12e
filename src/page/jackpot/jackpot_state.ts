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
  /** The last attempt to load the list has failed. */
  hasFailed = false
  /** The server's reason if it has refused to send the list; otherwise empty. */
  refusal = ''
  /** The first places of a ranking, for the home page. `rewardList`: the latest winners of a draw. */
  rankingList: RankingData[] = []
  rewardList: RewardListData[] = []

  get currentJackpot(): JackpotListBean | null {
    return this.jackpotList[this.currentIndex] ?? null
  }

  /** The amount in the prize pool of the current jackpot. Pushes keep it up to date. */
  get jackpotAmount() {
    return this.currentJackpot?.roundTotalBonus ?? '0'
  }

  get viewState() {
    if (this.jackpotList.length) return ViewState.idle
    if (this.isLoadingJackpot) return ViewState.busy
    return this.hasFailed ? ViewState.error : ViewState.empty
  }
}
