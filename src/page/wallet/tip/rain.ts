import { ChatMessageRepository, type Rain } from '@/api/chat/chat_message_repository'
import { money } from '@/common/amounts/money'
import { type Gift, givenGifts } from './give'

export const rainOf = (rain: Rain): Gift => ({
  name: ['rain', rain.currency.toUpperCase(), money(rain.money), rain.peopleTotal, rain.roomId].join(' '),
  check: () => ChatMessageRepository.sendMoneyRainCheck(rain),
  sendEmail: ChatMessageRepository.sendRedMoneyEmail,
  send: (emailCode) => ChatMessageRepository.sendMoneyRain(rain, { emailCode }),
  records: () => givenGifts(false),
  // What nobody has caught stays with the giver.
  isIt: ({ currency, amount }) =>
    currency?.toUpperCase() === rain.currency.toUpperCase() && money(amount).abs().lte(money(rain.money)),
})
