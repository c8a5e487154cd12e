import {
  brokenLimit,
  type Limits,
  limitsOf,
  localValue,
  nameProblem,
  receiverName,
  withinBalance,
} from '@/api/wallet/gift_rules'
import type { Tip } from '@/api/wallet/wallet_repository'
import { groupThousands } from '@/common/amounts/decimal_text'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { AmountField } from '@/common/inputs/amount_field'
import { FormField } from '@/common/inputs/form_field'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { oneAtATime } from '@/kernel/requests'
import { ScrollPosition } from '@/kernel/scroll'
import { AnswerCode } from '@/network/answer_code'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { session, watchPlace } from '@/session/session'
import { trArgs, trNamed } from '@/translation/message'
import { CurrentPageEnum } from '../current_page'
import { pointTo } from '@/common/form/point_to'
import { CurrencyKind } from '../rates/page_currency'
import { give, tipOf } from './give'
import { showTurnoverDialog } from './turnover_dialog'

declare module '@/kernel/locator' {
  interface Controllers {
    GiveTip: GiveTip
  }
}

/** The form for sending money to another player. Its entries are kept until the wallet closes. */
export class GiveTip extends Controller {
  readonly userName = new FormField(receiverName)
  readonly amount: AmountField = new AmountField(() => this.currency)
  /** Whether the tip is announced in the chat room. */
  isPublic = true
  readonly position = new ScrollPosition()
  /** Sends one tip at a time. While a tip is being sent, further calls are ignored. */
  readonly submitOnce = oneAtATime()

  private readonly _pages = locator.find('WalletPages')
  private _isSubmitted = false

  override onInit() {
    const { state, wallet } = this._pages
    this.watch(
      () => wallet.state.walletList,
      (wallets) => {
        const chosen = wallet.state.walletOf(wallet.state.selectedCurrency) ?? wallets[0]
        state.currencies.give_tip ||= chosen?.currency?.toUpperCase()
      },
      { immediate: true },
    )
    // Cuts off decimals that the new currency doesn't have: coins have 8, other currencies 2.
    this.watch(
      () => this.currency,
      () => this.amount.settle(),
    )
    this.watch(
      () => this.userName.focused,
      (focused) => (this.userName.error = !focused && !!nameProblem(this.userName.text)),
    )
  }

  get currency() {
    return this._pages.state.currencies.give_tip ?? ''
  }

  get nameWarning() {
    const { text } = this.userName
    return text || !this._isSubmitted ? nameProblem(text) : null
  }

  /** The server's limits for a tip. The maximum is never higher than the player's balance. */
  get limits(): Limits {
    const limits = limitsOf(this.currency, this._pages.state.tipConfig.list)
    const isKnown = limits.max !== null || limits.min !== null
    if (!isKnown || !this._pages.wallet.state.isTold) return limits
    return withinBalance(limits, this.currency, this._pages.balanceOf(this.currency))
  }
  get brokenLimit() {
    return this.amount.text ? brokenLimit(this.amount.text, this.limits) : null
  }
  get amountWarning() {
    const { min, max } = this.limits
    if (this.brokenLimit === 'max') return trNamed('wallet_maximum_vail', { max: groupThousands(max!) })
    return this.brokenLimit && trNamed('wallet_minimum_vail', { min: groupThousands(min!) })
  }

  /** The value of a crypto amount in the player's local currency; empty for other amounts. */
  get legalMoney() {
    const { wallet } = this._pages
    if (wallet.state.walletOf(this.currency)?.type !== CurrencyKind.crypto) return ''
    return localValue(this.amount.text, this.currency, (...about) => wallet.rates.exchange(...about))
  }

  submit = () => this.submitOnce(() => this._submit())

  private async _submit() {
    this._isSubmitted = true
    this.userName.error = !!nameProblem(this.userName.text)
    this.amount.error = !this.amount.text || !!this.brokenLimit
    const wrong = [this.userName, this.amount].find(({ error }) => error)
    if (wrong) return pointTo(wrong)

    const tip = {
      currency: this.currency,
      isPublic: this.isPublic,
      money: this.amount.amount,
      playerId: String(session.user.id),
      receivePlayerUsername: this.userName.text,
    }
    const { state } = this._pages
    const isHere = watchPlace()
    const ending = await give(tipOf(tip), {
      isHere,
      success: 'wallet_multiple_give_tip_send_success',
      onGiven: () => this._clearForm(tip),
      onRefused: (error) => this._showRefusal(error),
    })
    if (ending === 'failed') void this._pages.getWalletData()
    // Opens the records, where the player can see whether the tip was sent.
    if (ending === 'unknown' && isHere()) state.currentPage = CurrentPageEnum.record
  }

  private _clearForm({ receivePlayerUsername, money }: Tip) {
    // Clears the form only if it still shows the tip that was sent. The player may already have entered a new one.
    if (this.userName.text === receivePlayerUsername && this.amount.amount === money) {
      this.userName.clear()
      this.amount.clear()
      this._isSubmitted = false
    }
    this._pages.wallet.renewBalances().catch(reportError)
  }

  private _showRefusal(error: unknown) {
    if (!(error instanceof NotSuccessException && error.code === AnswerCode.tipNeedsTurnover))
      return KxToastWidget.showError(kxErrorMessage(error))
    const { needWater } = this._pages.state.tipConfig
    const needed = WalletCurrency.currency(session.site.currency ?? '') + needWater
    showTurnoverDialog(
      needWater ? trArgs('wallet_multiple_give_tip_turnover', [`\u2066${needed}\u2069`]) : error.message,
    )
  }
}
