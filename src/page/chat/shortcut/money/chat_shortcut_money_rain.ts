/*
 * Adds to the common money form what a rain needs: a number of people instead of a name, with its
 * own limits, and the order that is sent. The base class loads the limits, checks both fields and
 * sends the gift.
 */
import { MoneyRainConfigEntity } from '@/api/chat/chat_beans'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { AmountField } from '@/common/inputs/amount_field'
import { AnswerCode } from '@/network/answer_code'
import { rainOf } from '@/page/wallet/tip/rain'
import { trArgs } from '@/translation/message'
import { ChatShortcutMoneyTipController } from './chat_shortcut_money_tip_controller'

/** The form for a "money rain": the player gives an amount, which is shared among others in the chat room. */
export class ChatShortcutMoneyRain extends ChatShortcutMoneyTipController {
  readonly userField = new AmountField(
    () => '',
    () => 0,
  )
  protected override config: MoneyRainConfigEntity | null = null

  constructor(private readonly _roomId: number) {
    super()
  }

  /**
   * The amount comes first here. The order matters on sending, when the first wrong field is
   * pointed out.
   */
  override get fields() {
    return [this.moneyField, this.userField]
  }

  protected fetchTipMaxMin = () => ChatMessageRepository.getMoneyRainConfig()

  /**
   * `||` also replaces 0, so the limit is at least 1 unless the server sends a negative number.
   */
  get maxPeople() {
    return this.config?.maxPeople || 1
  }
  get minPeople() {
    return this.config?.minPeople || 1
  }

  /**
   * With limits of 5 and 50, 60 gives the maximum error, 3 the minimum error, and 5 or 50 none. An
   * empty field gives no message, but sending still marks it as wrong.
   */
  get userError() {
    const { amount } = this.userField
    if (!amount) return null
    if (Number(amount) > this.maxPeople)
      return trArgs('wallet_multiple_give_ranin_max_not_exceed', [String(this.maxPeople)])
    if (Number(amount) >= this.minPeople) return null
    return trArgs('wallet_multiple_give_ranin_min_not_exceed', [String(this.minPeople)])
  }

  protected gift = (amount: { currency: string; money: string; playerId: string }) =>
    rainOf({ ...amount, peopleTotal: Number(this.userField.amount), roomId: this._roomId })

  protected readonly needsTurnover = {
    codes: [AnswerCode.rainNeedsTurnover, AnswerCode.giftNeedsTurnover],
    text: 'wallet_multiple_ranin_turnover' as const,
  }
}
