import type { MoneyRainConfigEntity } from '@/api/chat/chat_beans'
import { brokenLimit, type Limits, limitsOf, withinBalance } from '@/api/wallet/gift_rules'
import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import type { TipConfigEntity } from '@/api/wallet/wallet_records_entity'
import { groupThousands } from '@/common/amounts/decimal_text'
import { money } from '@/common/amounts/money'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { pointTo } from '@/common/form/point_to'
import { AmountField } from '@/common/inputs/amount_field'
import type { FormField } from '@/common/inputs/form_field'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { writeJson } from '@/kernel/json'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { oneAtATime } from '@/kernel/requests'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { type Gift, give } from '@/page/wallet/tip/give'
import { showTurnoverDialog } from '@/page/wallet/tip/turnover_dialog'
import { session, watchPlace } from '@/session/session'
import { StringTranslationArgs, type TextKey, trArgs } from '@/translation/message'

declare module '@/kernel/locator' {
  interface Controllers {
    ChatShortcutMoneyTipController: ChatShortcutMoneyTipController
  }
}

/** The common part of two forms: one gives money to one player (a tip), the other to many (a money rain). */
export abstract class ChatShortcutMoneyTipController extends Controller {
  readonly wallet = locator.find('WalletController')
  readonly submitOnce = oneAtATime()
  readonly moneyField: AmountField = new AmountField(() => this.currency)
  /** The name of the player who gets the money, or the number of players who share it. */
  abstract readonly userField: FormField

  /** The fields from top to bottom. */
  get fields(): FormField[] {
    return [this.userField, this.moneyField]
  }

  protected config: TipConfigEntity | MoneyRainConfigEntity | null = null
  private _hasFailed = false
  private _picked = ''

  protected abstract fetchTipMaxMin(): Promise<TipConfigEntity | MoneyRainConfigEntity>
  /** What is wrong with the text of `userField`; `null` if nothing is, or the field is empty. */
  abstract readonly userError: string | null
  protected abstract gift(amount: { currency: string; money: string; playerId: string }): Gift
  protected readonly success?: string
  /** The server's codes for "you must bet more before you can give money", and the text to show then. */
  protected abstract readonly needsTurnover: { codes: number[]; text: TextKey }

  override onInit() {
    void this.loadData()
    this.watch(
      () => this.currency,
      (currency) => {
        // `_picked` is the currency that the player chose here. If the app has switched to another one, the typed
        // amount no longer fits and is cleared.
        if (currency !== this._picked) this.moneyField.clear()
        this._picked = currency
        // Adjusts the decimals: cryptocurrencies have more of them.
        this.moneyField.settle()
      },
    )
  }

  /** Loads the balances and the limits. The form is shown once both are there. */
  async loadData() {
    this._hasFailed = false
    try {
      const [config] = await Promise.all([this.fetchTipMaxMin(), this.wallet.getWalletInfo()])
      this.config = config
      this._hasFailed = !this.wallet.state.walletList.length
    } catch (error) {
      reportError(error)
      this._hasFailed = true
    }
  }

  get viewState() {
    if (this.config && this.selectedWallet) return ViewState.idle
    return this._hasFailed ? ViewState.error : ViewState.initializing
  }

  /** The wallet that the player has picked here, or else the one that he uses in the whole app. */
  get selectedWallet(): WalletInfoBean | undefined {
    const { state } = this.wallet
    return state.walletOf(this._picked || state.selectedCurrency) ?? state.walletList[0]
  }
  get currency() {
    return this.selectedWallet?.currency ?? ''
  }

  updateWallets({ currency }: WalletInfoBean) {
    this._picked = currency ?? ''
  }

  get limits(): Limits {
    const { min, max } = limitsOf(this.currency, this.config?.list ?? null)
    const limits = { min, max: money(max).isZero() ? null : max }
    return withinBalance(limits, this.currency, this.selectedWallet?.wallet ?? '0')
  }

  get moneyError() {
    const { limits } = this
    const broken = this.moneyField.text && brokenLimit(this.moneyField.text, limits)
    if (!broken) return null
    const key = broken === 'max' ? 'wallet_the_maximum_value_is' : 'wallet_the_minimum_value_is'
    return StringTranslationArgs.trCurlyArg(key, groupThousands(limits[broken]!))
  }

  private get _currentGift() {
    const { currency, moneyField } = this
    return this.gift({ currency, money: moneyField.amount, playerId: String(session.user.id) })
  }

  /** Sends the money. Calls `onSent` when that has worked, unless the form has been changed since. */
  bottomTap = (onSent: () => void) => this.submitOnce(() => this._send(onSent))

  private async _send(onSent: () => void) {
    const { userField, moneyField } = this
    userField.error = !userField.text || !!this.userError
    moneyField.error = !money(moneyField.text).gt(0) || !!this.moneyError
    const wrong = this.fields.find(({ error }) => error)
    if (wrong) return void pointTo(wrong)

    const gift = this._currentGift
    await give(gift, {
      isHere: watchPlace(),
      success: this.success,
      onGiven: () => {
        this.wallet.renewBalances().catch(reportError)
        if (writeJson(this._currentGift.order) === writeJson(gift.order)) onSent()
      },
      onRefused: (error) => this._showErrorMessage(error),
    })
  }

  private _showErrorMessage(error: unknown) {
    const { codes, text } = this.needsTurnover
    if (!(error instanceof NotSuccessException && codes.includes(error.code)))
      return KxToastWidget.showError(kxErrorMessage(error))
    const needed = WalletCurrency.currency(session.site.currency ?? '') + (this.config?.needWater ?? '')
    showTurnoverDialog(error.message || trArgs(text, [`\u2066${needed}\u2069`]))
  }
}
