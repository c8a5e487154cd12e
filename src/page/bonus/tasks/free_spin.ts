import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import type { Ending } from '@/network/attempt'
import { NotSuccessException } from '@/network/response'
import {
  showFirstDeposit,
  showPrizeSuccess,
  showRoundIsOver,
  tellRefusal,
} from '@/page/turntable/dialogs/result_dialogs'
import { watchPlace } from '@/session/session'

/** The wheel is no longer what the claim took it for. */
const CHANGED = 10140016

/** Cashes out what was won at the prize wheel, or tells what is still missing. */
export async function claimFreeSpin(rewardIds: string[], isRetry = false): Promise<Ending | void> {
  const isStillHere = watchPlace()
  // The player may have spun or made a deposit since the card came.
  const info = await TurntableRepository.activity()
  if (!isStillHere()) return
  const [rewardId = ''] = rewardIds
  if (!info.hasTask || !info.isReached) {
    void locator.find('BonusCenterController').requqestTaskList()
    // Nobody has turned this wheel yet: what the card tells of was won in the round before.
    const isNextRound = info.hasTask && !info.times
    if (!isNextRound || (await showRoundIsOver())) navigator.toNamed('/turntable')
    return
  }
  if (!info.firstRecharge) return void showFirstDeposit(info)
  info.rewardDetailId ||= rewardId
  return TurntableRepository.cashOut(info, {
    onDone(paid) {
      locator.find('BonusCenterController').paidOut(rewardIds)
      EventBusUtils.fire('coinMoneyRefresh')
      void showPrizeSuccess(paid, isStillHere)
    },
    onRefused(error) {
      const isChanged = error instanceof NotSuccessException && error.code === CHANGED
      return isChanged && !isRetry ? claimFreeSpin(rewardIds, true) : tellRefusal(error)
    },
  })
}
