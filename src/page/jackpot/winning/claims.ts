import { reactive } from 'vue'
import { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import type { Id } from '@/kernel/record'
import { outcomeOf } from '@/network/outcome_of'
import { kxErrorMessage } from '@/network/response'
import { whileHere } from '@/session/session'

const server = new JackpotRepository()
/** The prizes whose claims are on their way. */
const running = reactive(new Set<string>())

export const isClaiming = (id: Id | null) => running.has(String(id))

/** Claims a prize; tells whether it has been paid out. A second tap while that runs does nothing. */
export async function claimReward(rewardId: Id | string | null): Promise<boolean> {
  const id = String(rewardId)
  if (running.has(id)) return false
  running.add(id)
  const hasLeft = whileHere()
  try {
    await outcomeOf(
      () => server.receiveReward(id).then(() => true),
      () => server.isReceived(id),
    )
  } catch (error) {
    if (!hasLeft()) KxToastWidget.showError(kxErrorMessage(error))
    return false
  } finally {
    running.delete(id)
  }
  if (hasLeft()) return false
  void locator.find('BonusCenterController').getNewAndRedPoint()
  for (const name of ['JackpotBonusController', 'JackpotShareController'] as const)
    if (locator.isRegistered(name)) locator.find(name).paidOut(id)
  return true
}
