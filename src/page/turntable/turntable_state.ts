import { TurntableInfo } from '@/api/turntable/turntable_info'
import { FreeSpinData } from '@/api/turntable/turntable_records'
import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { OneAnswer } from '@/common/status/one_answer'
import { State } from '@/kernel/controller'

/** The lists below the wheel: the player's wins in a round, and the friends who have brought him spins. */
export const listsOf = ({ taskPushId, taskConfigId }: TurntableInfo) => {
  const { queryLotteryRecords, queryHelpers } = TurntableRepository
  return {
    lotteryRecords: new OneAnswer(() => queryLotteryRecords(taskPushId, taskConfigId)).keptAs(
      `wins ${taskPushId}`,
    ),
    helpers: new OneAnswer(() => queryHelpers(taskPushId, taskConfigId)).keptAs(`helpers ${taskPushId}`),
  }
}

export class TurntableState extends State {
  turntableInfo = new TurntableInfo()
  isLoading = true
  /** The page shows the data of the last visit, because the new data is still loading. */
  isFromBefore = false
  /** Why loading has failed; empty if it hasn't. */
  errorMessage = ''
  /** The player's round of the prize wheel has ended while the page was open. */
  isActivityEnded = false
  lists = listsOf(this.turntableInfo)

  /** True from the tap on "spin" until the result has been shown. */
  isSpinning = false
  /** The result of the last spin. */
  freeSpinData = new FreeSpinData()
  /** The middle of the wheel shows how many spins are left. */
  showSpinCount = true
  /** Whether the digits of the player's amount roll when it changes. */
  animateAmount = false
  /** The amount that the flying coins will add to the player's; empty if none are flying. */
  coinAmount = ''
  /** Highlights the player's amount for a moment, because it has reached the target. */
  showAmountHighlight = false

  /** The player has opened one of four boxes, and got his first amount from it. */
  luckyBonusTaken = false
  luckyBonusAmount = ''
  /** The amounts in the three boxes that the player has not picked. */
  luckyBonusOptions: string[] = []
}
