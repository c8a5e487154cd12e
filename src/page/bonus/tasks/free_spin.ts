import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { AnswerCode } from '@/network/answer_code'
import type { Ending } from '@/network/attempt'
import { NotSuccessException } from '@/network/response'
import {
  showFirstDeposit,
  showPrizeSuccess,
  showRoundIsOver,
  showCashOutError,
} from '@/page/turntable/dialogs/result_dialogs'
import { watchPlace } from '@/session/session'

/** Cashes out what the player has won at the prize wheel. If it isn't enough yet, opens the wheel. */
export async function claimFreeSpin(rewardIds: string[], isRetry = false): Promise<Ending | void> {
  const isStillHere = watchPlace()
  // Reloads the wheel: the player may have spun or made a deposit since the task was loaded.
  const info = await TurntableRepository.activity()
  if (!isStillHere()) return
  if (!info.hasTask || !info.isReached) {
    void locator.find('BonusCenterController').requqestTaskList()
    // If the player has no spins in this round of the prize wheel, this bonus is from the previous round. He is told that
    // that round is over.
    const isNextRound = info.hasTask && !info.times
    if (!isNextRound || (await showRoundIsOver())) navigator.toNamed('/turntable')
    return
  }
  if (!info.firstRecharge) return void showFirstDeposit(info)
  info.rewardDetailId ||= rewardIds[0] ?? ''
  return TurntableRepository.cashOut(info, {
    onDone(paid) {
      locator.find('BonusCenterController').markPaid(rewardIds)
      EventBusUtils.fire('coinMoneyRefresh')
      void showPrizeSuccess(paid, isStillHere)
    },
    onRefused(error) {
      const isChanged = error instanceof NotSuccessException && error.code === AnswerCode.wheelChanged
      return isChanged && !isRetry ? claimFreeSpin(rewardIds, true) : showCashOutError(error)
    },
  })
}
