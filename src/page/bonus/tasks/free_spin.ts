import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import type { Ending } from '@/network/orders'
import { NotSuccessException } from '@/network/response'
import {
  showFirstDeposit,
  showPrizeSuccess,
  showRoundIsOver,
  tellRefusal,
} from '@/page/turntable/dialogs/result_dialogs'
import { whileHere } from '@/session/session'

/** The wheel is no longer what the claim took it for. */
const CHANGED = 10140016

/** Cashes out what was won at the prize wheel, or tells what is still missing. */
export async function claimFreeSpin(rewardIds: string[], isRetry = false): Promise<Ending | void> {
  const hasLeft = whileHere()
  // The player may have spun or made a deposit since the card came.
  const info = await TurntableRepository.activity()
  if (hasLeft()) return
  if (!info.hasTask || !info.isReached) {
    void locator.find('BonusCenterController').requqestTaskList()
    if (!info.hasTask || (await showRoundIsOver())) navigator.toNamed('/turntable')
    return
  }
  if (!info.firstRecharge) return void showFirstDeposit(info)
  info.rewardDetailId ||= rewardIds[0] ?? ''
  return TurntableRepository.cashOut(info, {
    done(paid) {
      locator.find('BonusCenterController').paidOut(rewardIds)
      EventBusUtils.fire('coinMoneyRefresh')
      void showPrizeSuccess(paid)
    },
    refused(error) {
      const isChanged = error instanceof NotSuccessException && error.code === CHANGED
      return isChanged && !isRetry ? claimFreeSpin(rewardIds, true) : tellRefusal(error)
    },
  })
}
