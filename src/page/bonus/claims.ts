import { reactive } from 'vue'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { Amount } from '@/common/amounts/decimal_text'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { dataIn } from '@/network/data_of'
import { outcomeOf } from '@/network/outcome_of'
import { kxErrorMessage, NetworkErrorType } from '@/network/response'
import { session, whileHere } from '@/session/session'
import { BonusDialog } from './bonus_dialog'

/** The rewards whose claims are on their way. */
const running = reactive(new Set<string>())

export const isClaiming = (rewardIds: string[] | null) => !!rewardIds?.some((id) => running.has(id))

interface Reward {
  taskType: number
  currency: string
  /** What is paid; unless given, only the server knows. */
  bonus?: Amount
}

/**
 * Claims what a task has earned, and congratulates once it has been paid. Tells whether it has. A second tap while
 * that runs does nothing.
 */
export async function claimReward(rewardIds: string[], reward: Reward): Promise<boolean> {
  if (isClaiming(rewardIds)) return false
  const hasLeft = whileHere()
  const { id: playerId } = session.user
  for (const id of rewardIds) running.add(id)
  try {
    const [first] = rewardIds
    if (!first) throw NetworkErrorType.dataError.toException()
    const sent = Date.now()
    const find = () => BonusRepository.received(first, sent, reward)
    await outcomeOf(
      async () => dataIn(await BonusRepository.receiveBonus(rewardIds, String(playerId)), true),
      find,
    )
    const bonus = reward.bonus ?? (await find().catch(() => null))?.bonus
    if (hasLeft()) return false
    locator.find('BonusCenterController').paidOut(rewardIds)
    EventBusUtils.fire('coinMoneyRefresh')
    if (bonus) void BonusDialog.getBonusDialog(String(bonus), reward.currency)
    return true
  } catch (error) {
    if (!hasLeft()) KxToastWidget.showError(kxErrorMessage(error))
    return false
  } finally {
    for (const id of rewardIds) running.delete(id)
  }
}
