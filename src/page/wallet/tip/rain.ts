import { ChatMessageRepository, type Rain } from '@/api/chat/chat_message_repository'
import type { Decimal } from 'decimal.js'
import { money } from '@/common/amounts/money'
import { tr } from '@/translation/message'
import { titleOf } from '../order_title'
import { type Gift, givenGifts } from './give'

/** Shares are cut to the decimals of their currency. */
const ROUNDING = 0.01

export const rainOf = (rain: Rain): Gift => ({
  name: ['rain', rain.currency.toUpperCase(), money(rain.money), rain.peopleTotal, rain.roomId].join(' '),
  title: () => titleOf('common_money_rain', rain.money, rain.currency),
  about: { rain },
  check: () => ChatMessageRepository.sendMoneyRainCheck(rain),
  sendEmail: ChatMessageRepository.sendRedMoneyEmail,
  send: (emailCode) => ChatMessageRepository.sendMoneyRain(rain, { emailCode }),
  records: () => givenGifts(false),
  isIt: ({ currency, amount, rainCount }) =>
    currency?.toUpperCase() === rain.currency.toUpperCase() && isShared(rain, money(amount).abs(), rainCount),
  // In a small room it falls on fewer.
  fits: ({ rainCount }) => rainCount === rain.peopleTotal,
  nameOf: ({ amount, rainCount }) =>
    titleOf(
      'common_money_rain',
      money(amount).abs().toFixed(),
      rain.currency,
      `${rainCount ?? 0} ${tr('common_players')}`,
    ),
})

/** What nobody has caught stays with the giver, so the record holds as many shares as there were players. */
function isShared({ money: wanted, peopleTotal }: Rain, amount: Decimal, players: number | null) {
  if (!players) return amount.lte(money(wanted))
  const share = money(wanted).div(peopleTotal)
  return players <= peopleTotal && amount.div(players).sub(share).abs().lte(share.times(ROUNDING))
}
