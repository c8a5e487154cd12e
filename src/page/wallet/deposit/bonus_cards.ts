import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { BonusDepositBean } from '@/api/bonus/deposit_bonus_beans'
import type { RechargeOrder } from '@/api/wallet/deposit_bean'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { askToConfirm } from '@/common/dialogs/is_sure'
import { pointTo } from '@/common/form/point_to'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { writeJson } from '@/kernel/json'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest, sleep } from '@/kernel/requests'
import { askBriefly, CHECK_LIMIT } from '@/network/attempt'
import { withRetries } from '@/network/with_retries'
import { kxErrorMessage } from '@/network/response'
import { Application } from '@/session/application'
import { onPlayerReset, session, watchPlayer } from '@/session/session'
import { trNamed } from '@/translation/message'
import { CurrentPageEnum } from '../current_page'
import { logFailure } from '../log_failure'
import type { WalletPages } from '../wallet_pages'
import { BonusChoice, type Choice, GONE, idOf, WITHOUT } from './bonus_choice'
import { CoinBonus } from './coin_bonus'
import type { WantedOffer } from './deposit_for'
import { amountOf } from './payments'

const choiceKey = () => `deposit_bonus_${session.user.id}`
const showFailure = (error: unknown) => KxToastWidget.showError(kxErrorMessage(error))

/**
 * The bonuses that a deposit can bring, shown as cards, and the player's choice among them.
 *
 * - When the player orders a deposit, the request contains the id of the ticked bonus. If several orders contain the
 *   same id, the deposit that arrives first gets the bonus.
 * - Until the player chooses, the first card is ticked. A bonus that he has already chosen for a bank transfer is
 *   skipped while the operator checks that transfer.
 * - The first card is ticked again when a deposit has used up the chosen bonus, or when the player has reported a bank
 *   transfer (told the server its tracking number) for which he chose it.
 * - If the chosen bonus is no longer offered for another reason, no card is ticked, and a warning says so.
 * - "Without Bonus" stays chosen until the player changes it.
 * - If the bonuses can't be loaded, the player can still deposit without one.
 */
export class BonusCards extends Controller {
  readonly fiat = new BonusChoice((card) => !this.reviewNote(card))
  readonly crypto = new CoinBonus((card) => !this.reviewNote(card))
  /** Whether the bonuses have loaded. Until then, an empty list doesn't mean that there is no bonus. */
  isKnown = false
  /** Whether the bonuses could not be (re)loaded, or were still loading after `CHECK_LIMIT`. */
  hasFailed = false

  private readonly _newest = latest()
  private _wanted?: WantedOffer
  /** The bonus chosen for the most recent deposit. If it is no longer offered, that deposit has used it up. */
  private _ordered: Choice = null
  /** Whether to fill in the smallest amount that brings the chosen bonus, once the form is complete. */
  private _lacksAmount = false
  /** Whether the player has read that the first bonus could not be chosen for crypto deposits. */
  private _isFailureTold = false

  constructor(private readonly _pages: WalletPages) {
    super()
  }

  override onInit() {
    onPlayerReset(() => {
      this._newest.drop()
      this.isKnown = false
      this.hasFailed = false
      this._wanted = undefined
      this._lacksAmount = false
      for (const choice of [this.fiat, this.crypto]) choice.forget()
    })
    this._restoreChoice()
    EventBusUtils.listen({ login: () => this._restoreChoice() })
    this.watch(
      () => this._isCrypto,
      () => this._chooseForCoins(),
    )
    this.watch(
      () => this._isCrypto && this.crypto.isGone,
      (isGone) => isGone && KxToastWidget.showWarning('bonus_offer_ended'),
    )
    this.watch(
      () => this._lacksAmount && this._pages.deposit.isComplete,
      (isDue) => isDue && this._fillIn(),
    )
  }

  private get _isCrypto() {
    return this._pages.state.currentPage === CurrentPageEnum.deposit_crypto
  }
  /** The bonuses for the open page: those for crypto deposits or those for fiat deposits. */
  get shown(): BonusChoice {
    return this._isCrypto ? this.crypto : this.fiat
  }
  private get _form() {
    return this._pages.deposit.state.fiat
  }

  /** Call this when the wallet opens. `offer`: the bonus that the player has picked on another page, if any. */
  open(offer?: WantedOffer) {
    this._wanted = offer
    this.hasFailed = false
    if (!this.isKnown) return
    for (const choice of [this.fiat, this.crypto]) if (choice.isGone) choice.chosen = null
  }

  async listRechargeTasks() {
    void sleep(CHECK_LIMIT).then(() => (this.hasFailed = !this._isCurrent))
    const { choices } = this.crypto
    try {
      const ask = () => BonusRepository.listRechargeTasks(Application.languageCode())
      await this._newest(withRetries(ask), (offers) => {
        this.fiat.detailList = offers.detailList
        if (this.fiat.isGone && this.fiat.chosen === this._ordered) this._chooseForFiat(null)
        this.crypto.takeOffers(offers, choices)
        this.isKnown = true
        // Before `hasFailed` changes: it tells whether the player could already submit the form without the bonuses.
        this._chooseWanted()
        this.hasFailed = false
        this._chooseForCoins()
      })
    } catch (error) {
      this.hasFailed = !this._isCurrent
      throw error
    }
  }

  private async _chooseForCoins() {
    if (!this._isCrypto) return
    try {
      await this.crypto.chooseFirst()
      this._isFailureTold = false
    } catch (error) {
      // Tells the player once, not at each reload.
      if (!this._isFailureTold) showFailure(error)
      this._isFailureTold = true
    }
  }

  /** Ticks the bonus that the player has picked on another page, for fiat and for crypto deposits. */
  private _chooseWanted() {
    const wanted = this._wanted
    if (!wanted) return
    // Once the player can submit the form, its amount doesn't change any more.
    const mayFillIn = !this._pages.deposit.isComplete
    this._wanted = undefined
    const { taskId: id, taskType: type } = wanted
    const card = this.fiat.detailList.find(({ taskId, taskType }) => (id ? taskId === id : taskType === type))
    if (!card && wanted.mayLackCard) return
    this._chooseForFiat(card ? idOf(card) : GONE)
    this._lacksAmount = !!card && mayFillIn
    if (card) this.crypto.choose(idOf(card)).catch(showFailure)
  }

  /**
   * Fills in the smallest amount that brings the bonus, unless the amount in the form already brings it, or is the
   * player's own choice.
   */
  private _fillIn() {
    this._lacksAmount = false
    const form = this._form
    const { bonusTerms } = this._pages.deposit
    const { least } = bonusTerms
    const { isTouched, focused } = form.fiatAmountController
    if (isTouched || focused || !least || bonusTerms.getDepositActivityExtraValue(form.fiatAmount)) return
    const enough = Math.max(least, Math.ceil(Number(form.minimum)))
    const isEnough = ({ amount }: { amount: string }) => KxMoneyTip.parseAbbreviatedNumber(amount) >= enough
    const option = form.isAmountFixed
      ? form.channel?.rechargeOptions?.find(isEnough)
      : { amount: String(enough), giveRatio: '0' }
    if (option) form.suggestAmount(option)
  }

  selectDepositActivityCard(card: BonusDepositBean) {
    this._choose(idOf(card))
  }

  /** `true`: hides the bonuses, since the player wants none. `false`: shows them again, and ticks the first one. */
  setWithoutBonus(without: boolean) {
    if (without || !this._isCrypto) return this._choose(without ? WITHOUT : null)
    this.crypto.chosen = null
    this.crypto.chooseFirst().catch(showFailure)
  }

  private _choose(choice: Choice) {
    this._wanted = undefined
    if (this._isCrypto) this.crypto.choose(choice).catch(showFailure)
    else this._chooseForFiat(choice)
  }

  /** Saves the choice on the device, because Android may close this app while the player pays in his bank's app. */
  private _chooseForFiat(choice: Choice) {
    this.fiat.chosen = choice
    void KxSharedPrefsUtil.setJson(choiceKey(), choice)
  }
  private _restoreChoice() {
    // `_ordered` is the bonus that a deposit has already used. It is set, too, so that the player isn't warned if this
    // bonus has ended while the app was closed.
    this.fiat.chosen = this._ordered = KxSharedPrefsUtil.getJson<Choice>(choiceKey())
  }

  /** Call this when a deposit has arrived: it may have used up the chosen bonus. */
  noteDeposit() {
    this._ordered = this.fiat.chosen
    // The deposit may also have used up the bonus chosen for crypto deposits. Forget that choice: when the bonuses have
    // reloaded, the server's choice is ticked, or else the first bonus.
    if (!this.crypto.isWithout) this.crypto.forget()
  }

  dropExpired(card: BonusDepositBean) {
    for (const choice of [this.fiat, this.crypto]) choice.remove(card)
  }

  /** Unticks the bonus chosen for a bank transfer. Call this when the server has received the transfer's number. */
  dropReported({ taskPushId }: Partial<RechargeOrder>) {
    if (String(this.fiat.chosen) === taskPushId) this._chooseForFiat(null)
  }

  /** Returns a note if this bonus was chosen for a bank transfer that is still being checked; otherwise `null`. */
  reviewNote = (card: BonusDepositBean): string | null => {
    const payment = this._pages.deposit.payments.list.find(
      ({ stage, order }) => stage === 'reported' && order.taskPushId === String(idOf(card)),
    )
    return payment ? trNamed('wallet_bonus_with', { amount: amountOf(payment.order) }) : null
  }

  /**
   * Whether the bonuses have loaded. If the player has picked a bonus on another page, they must have reloaded since
   * he opened the wallet.
   */
  private get _isReady() {
    return this.isKnown && (!this._wanted || !!this._wanted.mayLackCard)
  }

  /** Whether the bonuses have loaded, and the one that the player has picked on another page is ticked. */
  private get _isCurrent() {
    return this.isKnown && !this._wanted
  }
  /** Whether the deposit form needn't wait for the bonuses any longer. */
  get isSettled() {
    return this._isCurrent || this.hasFailed
  }

  /** The id of the ticked bonus; `''` if none is. `null`: the bonuses haven't loaded, or the chosen one has ended. */
  getDepositTaskId(): string | null {
    const { card, isGone } = this.fiat
    return this._isReady && !isGone ? String(card?.taskPushId ?? '') : null
  }

  /**
   * Call this before an order is sent: it reloads the bonuses and payment methods, and returns the id of the bonus
   * for the order, or `''` for none. `null`: the order must not be sent.
   */
  async taskForOrder(isStillHere: () => boolean): Promise<string | null> {
    const isSamePlayer = watchPlayer()
    const termsBefore = this._terms
    const loads = [this.listRechargeTasks(), this._pages.deposit.methods.getFaitDepositList()]
    await askBriefly(Promise.all(loads.map((load) => load.catch(logFailure))))
    if (!isSamePlayer()) return null
    const task = this.getDepositTaskId()
    if (!isStillHere()) KxToastWidget.showWarning('order_left')
    else if (task === null) {
      const isAgreed = await askToConfirm(this._isReady ? 'wallet_bonus_gone' : 'wallet_bonus_unknown')
      return isAgreed && isSamePlayer() ? '' : null
    } else if (termsBefore !== this._terms) KxToastWidget.showWarning('order_changed')
    else if (this._form.isTooLittle) pointTo(this._form.fiatAmountController)
    else {
      this._ordered = this.fiat.chosen
      return task
    }
    return null
  }

  /** The deposit's terms, as a text. If they change before the order is sent, the player has to check the form. */
  private get _terms() {
    const { channel, fiatGiveRatio } = this._form
    const { card } = this.fiat
    const bonus = card && [card.taskPushId, card.minDeposit, card.bonusLimit, card.withdrawalBet, card.rules]
    return writeJson([this.isKnown, bonus ?? null, channel?.id, fiatGiveRatio])
  }
}
