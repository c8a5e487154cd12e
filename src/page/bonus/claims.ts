import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { Amount } from '@/common/amounts/decimal_text'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import type { Id } from '@/kernel/record'
import { dataFrom } from '@/network/call_api'
import { attempt, type Ending, isRunning } from '@/network/attempt'
import { NetworkErrorType } from '@/network/response'
import { session, watchPlace } from '@/session/session'
import { BonusDialog } from './bonus_dialog'

const wishOf = (rewardIds: string[]) => `claim ${rewardIds.join()}`

export const isClaiming = (rewardIds: string[] | null) => !!rewardIds && isRunning(wishOf(rewardIds))

interface Reward {
  taskType: number
  /** Its record names it. */
  taskId?: Id | null
  currency: string
  /** What is paid; unless given, only its record tells. */
  bonus?: Amount
}

/**
 * Claims what a task has earned, and congratulates once it has been paid. Gives how it ended. A second tap while that
 * runs does nothing.
 */
export async function claimReward(rewardIds: string[], reward: Reward): Promise<Ending> {
  const isStillHere = watchPlace()
  let paid: { bonus?: Amount | null; currency: string | null } = reward
  const ending = await attempt({
    key: wishOf(rewardIds),
    async send() {
      if (!rewardIds.length) throw NetworkErrorType.dataError.toException()
      dataFrom(await BonusRepository.receiveBonus(rewardIds, String(session.user.id)), true)
    },
    async isDone(since) {
      const record = await BonusRepository.paidSince(since, reward)
      paid = record ?? reward
      return !!record
    },
    looksAfterYes: reward.bonus === undefined,
    onDone() {
      const { bonus, currency } = paid
      locator.find('BonusCenterController').paidOut(rewardIds)
      EventBusUtils.fire('coinMoneyRefresh')
      BonusDialog.congratulate(bonus, currency ?? reward.currency, isStillHere)
    },
  })
  // Another phone of the player's may have been first.
  if (ending === 'failed') await locator.find('BonusCenterController').requqestTaskList()
  return ending
}
