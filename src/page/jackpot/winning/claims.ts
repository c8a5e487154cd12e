import type { JackpotBonusRecords } from '@/api/jackpot/jackpot_bonus_bean'
import { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { plainPrizeText } from '@/common/amounts/prize_text'
import { recordMoment } from '@/common/dates/date_texts'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import type { Id } from '@/kernel/record'
import { isAfter } from '@/kernel/server_time'
import { attempt, isRunning } from '@/network/attempt'
import { tr } from '@/translation/message'

const server = new JackpotRepository()
const keyOf = (id: Id | string | null) => `jackpot prize ${id}`

export const isClaiming = (id: Id | null) => isRunning(keyOf(id))

const openLists = () =>
  (['JackpotBonusController', 'JackpotShareController'] as const)
    .filter((name) => locator.isRegistered(name))
    .map((name) => locator.find(name))

/** Claims a jackpot prize. Resolves to whether it has been paid out. A second tap meanwhile does nothing. */
export async function claimReward(rewardId: Id | string | null): Promise<boolean> {
  const id = String(rewardId)
  let prize: JackpotBonusRecords | null = null
  const ending = await attempt({
    key: keyOf(rewardId),
    send: () => server.receiveReward(id),
    async isDone(since) {
      prize = await server.paidPrize(id)
      // Only a payment after this claim counts: the player may have claimed the prize earlier, on another phone.
      return !!prize && isAfter(recordMoment(prize.receiveTime), since)
    },
    onDone(isLate) {
      if (prize && isLate) {
        const amount = plainPrizeText(prize.rewardAmount, prize.rewardCurrency)
        KxToastWidget.showSuccess(`${tr('jackpot_bonus_received')} \u2068${amount}\u2069`)
      }
      EventBusUtils.fire('coinMoneyRefresh')
      void locator.find('BonusCenterController').getNewAndRedPoint()
      for (const list of openLists()) list.markPaid(id)
    },
  })
  // Reloads the lists, because the player may have claimed the prize on another phone.
  if (ending === 'failed') for (const list of openLists()) list.onReturn()
  return ending === 'done'
}
