import { BonusRepository, type PaidTask } from '@/api/bonus/bonus_repository'
import type { Amount } from '@/common/amounts/decimal_text'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { dataFrom } from '@/network/call_api'
import { attempt, type Ending, isRunning } from '@/network/attempt'
import { NetworkErrorType } from '@/network/response'
import { session, watchPlace } from '@/session/session'
import { BonusDialog } from './bonus_dialog'

const keyOf = (rewardIds: string[]) => `claim ${rewardIds.join()}`

export const isClaiming = (rewardIds: string[] | null) => !!rewardIds && isRunning(keyOf(rewardIds))

interface Reward extends PaidTask {
  currency: string
  /** The amount of the reward. If it is absent, it is read from the bonus records after the payment. */
  bonus?: Amount
}

/**
 * Claims the rewards of a bonus task, and congratulates the player once they have been paid. A second tap meanwhile
 * does nothing.
 */
export async function claimReward(rewardIds: string[], reward: Reward): Promise<Ending> {
  const isStillHere = watchPlace()
  let paid: { bonus?: Amount | null; currency: string | null } = reward
  const ending = await attempt({
    key: keyOf(rewardIds),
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
      locator.find('BonusCenterController').markPaid(rewardIds)
      EventBusUtils.fire('coinMoneyRefresh')
      BonusDialog.congratulate(bonus, currency ?? reward.currency, isStillHere)
    },
  })
  // Reloads the tasks, because the player may have claimed the reward on another phone.
  if (ending === 'failed') await locator.find('BonusCenterController').requqestTaskList()
  return ending
}
