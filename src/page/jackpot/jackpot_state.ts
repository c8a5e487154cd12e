import type { JackpotListBean, RankingData, RewardListData } from '@/api/jackpot/jackpot_bean'
import { State } from '@/kernel/controller'

export enum KxJackpotStatus {
  active,
  finished,
}

export class JackpotState extends State {
  jackpotList: JackpotListBean[] = []
  jackpotStatus = KxJackpotStatus.active
  currentIndex = 0
  /** What is left in the pool of the current activity; pushes keep it up to date. */
  jackpotAmount = '0'
  /** The first places of a ranking; of a draw `rewardList` has the latest winners. */
  rankingList: RankingData[] = []
  rewardList: RewardListData[] = []

  get currentJackpot(): JackpotListBean | null {
    return this.jackpotList[this.currentIndex] ?? null
  }
}
