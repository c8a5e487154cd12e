import { ChatMessageRepository, type Rain } from '@/api/chat/chat_message_repository'
import { money } from '@/common/amounts/money'
import { tr } from '@/translation/message'
import { titleOf } from '../order_title'
import type { PayoutKind } from '../payout'
import { fetchGiven, type Gift, SENT } from './give'

export const RAIN: PayoutKind<Rain> = {
  name: 'rain',
  titleOf: (rain) => titleOf('common_money_rain', rain.money, rain.currency),
  async recordsLike(rain) {
    const records = await fetchGiven(rain.currency, false)
    // A "money rain" is a gift that players of a chat room collect. The sender gets back what nobody collects, so his
    // record can show less than he sent.
    const like = records.filter(({ amount }) => money(amount).abs().lte(money(rain.money)))
    return like.map(({ amount, rainCount, coinsTimeLong }) => {
      const players = `${rainCount ?? 0} ${tr('common_players')}`
      const caught = money(amount).abs().toFixed()
      return {
        time: coinsTimeLong ?? 0,
        title: titleOf('common_money_rain', caught, rain.currency, players),
      }
    })
  },
  success: SENT,
}

export const rainOf = (rain: Rain): Gift<Rain> => ({
  kind: RAIN,
  order: rain,
  check: () => ChatMessageRepository.sendMoneyRainCheck(rain),
  sendEmail: ChatMessageRepository.sendRedMoneyEmail,
  send: (emailCode) => ChatMessageRepository.sendMoneyRain(rain, { emailCode }),
})
