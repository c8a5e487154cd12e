import { localValue, nameProblem, receiverName } from '@/api/wallet/gift_rules'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { FormField } from '@/common/inputs/form_field'
import { AnswerCode } from '@/network/answer_code'
import { CurrencyKind } from '@/page/wallet/rates/page_currency'
import { tipOf } from '@/page/wallet/tip/give'
import { ChatShortcutMoneyTipController } from './chat_shortcut_money_tip_controller'

/** The form for a tip, which gives money to one player. */
export class ChatShortcutGiveTip extends ChatShortcutMoneyTipController {
  readonly userField = new FormField(receiverName)
  /** Whether the chat room sees the tip. */
  isPublic = true

  constructor(
    private readonly _roomId: number,
    userName: string,
  ) {
    super()
    this.userField.text = userName
  }

  protected fetchTipMaxMin = () => WalletRepository.tipMaxMin()

  get userError() {
    const { text } = this.userField
    return text ? nameProblem(text) : null
  }

  /** What an amount of a cryptocurrency is worth in the player's local currency; empty for other currencies. */
  get virMoneyRate() {
    if (this.selectedWallet?.type !== CurrencyKind.crypto) return ''
    return localValue(this.moneyField.text, this.currency, (...about) => this.wallet.rates.exchange(...about))
  }

  protected gift = (amount: { currency: string; money: string; playerId: string }) =>
    tipOf({
      ...amount,
      isPublic: this.isPublic,
      receivePlayerUsername: this.userField.text,
      roomId: this._roomId,
    })

  protected override readonly success = 'Tip Send success'
  protected readonly needsTurnover = {
    codes: [AnswerCode.tipNeedsTurnover],
    text: 'wallet_multiple_give_tip_turnover_2' as const,
  }
}
