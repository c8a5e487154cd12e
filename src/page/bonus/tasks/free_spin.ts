import { TurntableInfo } from '@/api/turntable/turntable_info'
import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { dataIn } from '@/network/data_of'
import { NotSuccessException } from '@/network/response'
import { showFirstDeposit, showPrizeSuccess, tellRefusal } from '@/page/turntable/dialogs/result_dialogs'
import { whileHere } from '@/session/session'

/** The wheel is no longer what the claim took it for. */
const CHANGED = 10140016

/** Cashes out what was won at the prize wheel, or tells what is still missing. */
export async function claimFreeSpin(rewardIds: string[]) {
  const hasLeft = whileHere()
  try {
    const paid = await cashOut(rewardIds, hasLeft)
    if (!paid || hasLeft()) return
    locator.find('BonusCenterController').paidOut(rewardIds)
    EventBusUtils.fire('coinMoneyRefresh')
    void showPrizeSuccess(paid)
  } catch (error) {
    if (!hasLeft()) tellRefusal(error)
  }
}

async function cashOut(rewardIds: string[], hasLeft: () => boolean, isRetry = false) {
  // The player may have spun or made a deposit since the card came.
  const info = TurntableInfo.fromJson(dataIn(await TurntableRepository.freeSpinShowInfo()))
  if (hasLeft()) return
  if (!info.hasTask || !info.isReached) return void navigator.toNamed('/turntable')
  if (!info.firstRecharge) return void showFirstDeposit(info)
  info.rewardDetailId ||= rewardIds[0] ?? ''
  try {
    return await TurntableRepository.cashOut(info)
  } catch (error) {
    if (isRetry || !(error instanceof NotSuccessException && error.code === CHANGED)) throw error
    return cashOut(rewardIds, hasLeft, true)
  }
}
