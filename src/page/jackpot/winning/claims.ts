import type { JackpotBonusRecords } from '@/api/jackpot/jackpot_bonus_bean'
import { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { prizeText } from '@/common/amounts/prize_text'
import { recordMoment } from '@/common/dates/date_texts'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import type { Id } from '@/kernel/record'
import { isAfter } from '@/kernel/server_time'
import { attempt, isRunning } from '@/network/attempt'
import { tr } from '@/translation/message'

const server = new JackpotRepository()
const wishOf = (id: Id | string | null) => `jackpot prize ${id}`

export const isClaiming = (id: Id | null) => isRunning(wishOf(id))

const openLists = () =>
  (['JackpotBonusController', 'JackpotShareController'] as const)
    .filter((name) => locator.isRegistered(name))
    .map((name) => locator.find(name))

/** Claims a prize; tells whether it has been paid out. A second tap while that runs does nothing. */
export async function claimReward(rewardId: Id | string | null): Promise<boolean> {
  const id = String(rewardId)
  let prize: JackpotBonusRecords | null = null
  const ending = await attempt({
    key: wishOf(rewardId),
    send: () => server.receiveReward(id),
    async isDone(since) {
      prize = await server.paidPrize(id)
      // Another phone of the player's may have claimed it long before.
      return !!prize && (!prize.receiveTime || isAfter(recordMoment(prize.receiveTime), since))
    },
    onDone(isLate) {
      if (prize && isLate) {
        const amount = prizeText(prize.rewardAmount, prize.rewardCurrency)
        KxToastWidget.showSuccess(`${tr('jackpot_bonus_received')} \u2068${amount}\u2069`)
      }
      EventBusUtils.fire('coinMoneyRefresh')
      void locator.find('BonusCenterController').getNewAndRedPoint()
      for (const list of openLists()) list.paidOut(id)
    },
  })
  // Another phone of the player's may have been first.
  if (ending === 'failed') for (const list of openLists()) list.onReturn()
  return ending === 'done'
}
