import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { BonusDepositBean } from '@/api/bonus/deposit_bonus_beans'
import type { KxRechargeBean, RechargeOrder } from '@/api/wallet/deposit_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { money } from '@/common/amounts/money'
import { isSure, yesOrNo } from '@/common/dialogs/is_sure'
import { pointTo } from '@/common/form/point_to'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { writeJson } from '@/kernel/json'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { insist } from '@/network/insist'
import type { Ending } from '@/network/orders'
import { Application } from '@/session/application'
import { onPlayerReset, whileHere, whileOnTop } from '@/session/session'
import { tr, trNamed } from '@/translation/message'
import { CurrentPageEnum } from '../current_page'
import { logFailure } from '../log_failure'
import type { WalletPages } from '../wallet_pages'
import { BonusChoice, type Choice, GONE, idOf, WITHOUT } from './bonus_choice'
import { bestRatio, extraValue, leastDeposit, type Offer, offerOf, ratioOf } from './bonus_offer'
import { BonusOrders } from './bonus_orders'
import { CoinBonus } from './coin_bonus'
import type { WantedOffer } from './deposit_for'
import { amountOf } from './open_transfers'

/** As long as he is kept waiting for what may have changed since he read it. */
const PATIENCE = 5000
const patience = () => new Promise<void>((done) => setTimeout(done, PATIENCE))

/** In place of what an order has taken along: it has been paid. */
const PAID = 'paid'

/**
 * The bonuses that a deposit can be tied to; fiat and crypto deposits choose apart. Once its order is paid, or its
 * report taken, a choice ends when the wallet opens again: nothing that he still looks at is ticked anew.
 */
export class BonusCards extends Controller {
  /** By itself, a card is ticked only where the amount brings it. */
  readonly fiat = new BonusChoice(() => this.getDepositActivityExtraValue(this._form.fiatAmount) !== 0)
  readonly crypto = new CoinBonus(() => this.listRechargeTasks().catch(logFailure))
  readonly orders = new BonusOrders()
  /** The offers have been told. Before that, no cards doesn't mean no bonus. */
  isKnown = false
  /** They were asked for, and did not come. */
  hasFailed = false

  private readonly _newest = latest()
  private _asked = Promise.resolve()
  /** What the last order has taken along, as long as the choice is still the same. */
  private _agreed: string | null = null
  private _wanted?: WantedOffer
  /** The wallet has just opened, and nothing has been told since. */
  private _isNew = false
  /** The card that he has come for, until he chooses another one. */
  private _cameFor: Id | null = null

  constructor(private readonly _pages: WalletPages) {
    super()
  }

  override onInit() {
    onPlayerReset(() => {
      this._newest.drop()
      this.crypto.tell.drop()
      Object.assign(this, {
        isKnown: false,
        hasFailed: false,
        _agreed: null,
        _wanted: undefined,
        _cameFor: null,
      })
      Object.assign(this.fiat, { detailList: [], chosen: null })
      this.crypto.forget()
      this.orders.list = []
    })
    EventBusUtils.listen({
      'app-onInactive': () => this._pages.deposit.transfers.isAtCashier && this.orders.begun(),
    })
    this.watch(
      () => this._isCrypto && this.crypto.isGone,
      (isGone) => isGone && KxToastWidget.showWarning('bonus_offer_ended'),
    )
    this.watch(
      () => this._isCrypto && this._cameFor,
      (card) => card && (this.crypto.chosen = card),
    )
    this.watch(
      () => this._isCrypto && this.crypto.isTelling,
      (isTelling) => isTelling && void this.crypto.tell(),
    )
    this.watch(
      () => this._amountToFillIn,
      (wanted) => wanted && this._fillIn(),
    )
  }

  private get _isCrypto() {
    return this._pages.state.currentPage === CurrentPageEnum.deposit_crypto
  }
  /** That of the page that shows. */
  get shown() {
    return this._isCrypto ? this.crypto : this.fiat
  }
  private get _form() {
    return this._pages.deposit.state.fiat
  }

  /** The wallet opens. What has led there may be an offer. */
  begin(offer?: WantedOffer) {
    this._wanted = offer
    this._isNew = true
    this._end()
    if (this.fiat.isGone) this.fiat.chosen = this._cameFor = null
  }

  listRechargeTasks() {
    return (this._asked = this._ask())
  }

  private async _ask() {
    const { told } = this.crypto
    this.hasFailed = false
    try {
      await this._newest(
        Promise.all([
          insist(() => BonusRepository.listRechargeTasks(Application.languageCode())),
          this.orders.renew(),
        ]),
        ([offers]) => {
          this.fiat.offer(offers.detailList)
          this.crypto.hear(offers, told)
          this.orders.takePaid().forEach((order) => this._paid(order))
          this._end()
          this._isNew = false
          this._takeWanted()
          this.isKnown = true
        },
      )
    } catch (error) {
      this.hasFailed = !this.isKnown
      throw error
    }
  }

  /** An offer that he has come for is his newest choice, for coins as well. No other one takes its place. */
  private _takeWanted() {
    const wanted = this._wanted
    if (!wanted) return
    this._wanted = undefined
    const { taskId: id, taskType: type } = wanted
    const card = this.fiat.detailList.find(({ taskId, taskType }) => (id ? taskId === id : taskType === type))
    if (!card && wanted.mayLackCard) return
    Object.assign(this, { _agreed: null, _cameFor: card ? idOf(card) : null })
    this.fiat.chosen = this._cameFor ?? GONE
  }

  selectDepositActivityCard(card: BonusDepositBean) {
    this._choose(idOf(card))
  }

  /** The cards give way, and come back with the first one offered. */
  setWithoutBonus(without: boolean) {
    this._choose(without ? WITHOUT : null)
  }

  private _choose(choice: Choice) {
    this._cameFor = null
    if (!this._isCrypto) this._agreed = null
    this.shown.chosen = choice
  }

  /** The time of a card is over. */
  ended(card: BonusDepositBean) {
    const isOther = (one: BonusDepositBean) => idOf(one) !== idOf(card)
    for (const choice of [this.fiat, this.crypto]) choice.offer(choice.detailList.filter(isOther))
  }

  // What a deposit is tied to

  /** The task of a fiat deposit, empty without one; `null` while nobody knows, or when the chosen one is gone. */
  getDepositTaskId(): string | null {
    const { card, isGone } = this.fiat
    if (card) return String(card.taskPushId ?? '')
    return this.isKnown && !isGone ? '' : null
  }

  /** The same for an order, once all that he has read was asked for anew. `null` when it isn't to leave. */
  async taskForOrder(isStillHere = whileOnTop()): Promise<string | null> {
    const hasLeft = whileHere()
    const read = this.isKnown && this._terms
    await this._renew()
    if (hasLeft()) return null
    if (!isStillHere()) KxToastWidget.showWarning('order_left')
    else if (read && read !== this._terms && this.getDepositTaskId() !== null)
      KxToastWidget.showWarning('order_changed')
    else if (this._form.isTooLittle) pointTo(this._form.fiatAmountController)
    else {
      const task = await this._agreedTask()
      if (task !== null && !hasLeft()) return (this._agreed = task)
    }
    return null
  }

  /** What the player goes by: the bonus, and what the channel adds. */
  private get _terms() {
    const { channel, fiatGiveRatio } = this._form
    return writeJson([termsOf(this.fiat.card), channel?.id, fiatGiveRatio])
  }

  private async _renew() {
    const offers = this.listRechargeTasks().catch(logFailure)
    const settled = async () => {
      await offers
      let asked
      // Whoever returns to the app meanwhile asks anew, and only the newest answer counts.
      do await (asked = this._asked).catch(logFailure)
      while (asked !== this._asked)
    }
    const all = Promise.all([settled(), this._pages.deposit.methods.getFaitDepositList()])
    const hasRead = this.isKnown && !this._wanted
    await (hasRead ? Promise.race([all, patience()]) : all)
  }

  /** What his order won't bring is said before it leaves. */
  private async _agreedTask(): Promise<string | null> {
    const task = this.getDepositTaskId()
    const without = async (question: string) => ((await isSure(question)) ? '' : null)
    if (task === null) return without(this.isKnown ? 'wallet_bonus_gone' : 'wallet_bonus_unknown')
    if (this._missed) return without(`${this._missed} ${tr('wallet_bonus_none')}`)
    if (!this._takenElsewhere) return task
    const isMeant = await yesOrNo(`${this._takenElsewhere} ${tr('wallet_bonus_both')}`)
    return isMeant === undefined ? null : isMeant ? task : ''
  }

  /** Follows an order that is being placed. Nothing is paid by ordering; what is reported has been paid. */
  async ordered(order: RechargeOrder, placing: Promise<Ending>): Promise<Ending> {
    const ending = await this.orders.follow(order, placing)
    if (ending === 'done' && order.utr) this._paid(order)
    return ending
  }

  /** By now he may have chosen for the next one. */
  private _paid({ taskPushId }: Partial<RechargeOrder>) {
    if (this._agreed === (taskPushId ?? '')) Object.assign(this, { _agreed: PAID, _cameFor: null })
  }

  /** What his own order has used up gives way at once. */
  private _end() {
    if (this._agreed === PAID && (this._isNew || this.fiat.isGone)) this._agreed = this.fiat.chosen = null
  }

  /** The deposits that this bonus goes with already: money that is on its way, not a cashier's page that he has left. */
  private _ordersWith(card: BonusDepositBean): Partial<RechargeOrder>[] {
    const all = [...this.orders.list, ...this._pages.deposit.transfers.list]
    const begun = all.filter(({ isBegun }) => isBegun).map(({ order }) => order)
    return begun.filter(({ taskPushId }) => taskPushId === String(idOf(card)))
  }

  /** What the card says of them. */
  takenBy = (card: BonusDepositBean) => goesWith(this._ordersWith(card)[0])

  /** Why the ticked bonus doesn't simply come with this deposit. */
  get lack() {
    if (this.fiat.isGone) return tr('bonus_offer_ended')
    return this._missed ?? this._takenElsewhere
  }

  private get _takenElsewhere(): string | null {
    const { card } = this.fiat
    const { channel, fiatAmount } = this._form
    // The same deposit once more keeps its bonus: who has left the account's page begins it anew.
    const isOther = ({ payConfigId, amount, utr }: Partial<RechargeOrder>) =>
      !!utr || payConfigId !== channel?.id || amount !== fiatAmount
    return card ? goesWith(this._ordersWith(card).find(isOther)) : null
  }

  /** The amount doesn't bring it; nothing while nobody can tell. */
  private get _missed(): string | null {
    const { fiatAmount } = this._form
    const least = this._least
    if (!fiatAmount || least === null || this.getDepositActivityExtraValue(fiatAmount) !== 0) return null
    if (fiatAmount >= least) return tr('wallet_bonus_other_amount')
    const currency = this._pages.state.currencies.deposit_fiat
    return trNamed('wallet_bonus_least', { amount: amountOf({ amount: least, currency }) })
  }

  /** Whether the next coins bring what he has read; to be asked before he gets to copy their address. */
  async settledForCoins(): Promise<boolean> {
    const { crypto } = this
    const isStillHere = whileOnTop()
    const read = termsOf(crypto.card)
    await Promise.race([crypto.tell(), patience()])
    if (crypto.isTelling) {
      if (isStillHere()) KxToastWidget.showPrompt('wallet_bonus_saving')
      return false
    }
    await Promise.race([this.listRechargeTasks().catch(logFailure), patience()])
    const isAsRead = read === termsOf(crypto.card)
    if (!isAsRead && isStillHere()) KxToastWidget.showWarning('wallet_address_changed')
    return isAsRead
  }

  // The amount of an offer that he has come for

  /** Changes whenever an amount has just been begun that may be too small. */
  private get _amountToFillIn() {
    const { begunFor } = this._form
    return this._cameFor && begunFor && this._least && `${this._least} ${begunFor}`
  }

  private _fillIn() {
    const form = this._form
    const options = form.channel?.rechargeOptions ?? []
    // What he has typed is his.
    const isTyped = form.fiatAmount > 0 && form.quickAmount !== options[0]
    if (isTyped || this.getDepositActivityExtraValue(form.fiatAmount) !== 0) return
    const least = Math.max(this._least!, Math.ceil(Number(form.minimum)))
    const enough = options.find(({ amount }) => KxMoneyTip.parseAbbreviatedNumber(amount) >= least)
    const amount = form.isAmountFixed ? enough : { amount: String(least), giveRatio: '0' }
    if (amount) form.selectQuickAmount(amount)
  }

  /** The smallest deposit that brings the ticked bonus. A digit too few, and it would be missed. */
  private get _least(): number | null {
    const { card } = this.fiat
    const least = card && leastDeposit(offerOf(card, (amount) => Number(amount ?? 0)))
    const here = least && this._exchange(card.rewardCurrency, least)
    return here ? money(here).ceil().toNumber() : null
  }

  // What the fiat page promises

  private _exchange(currency: string, amount: Amount) {
    return this._pages.wallet.rates.exchange(
      currency,
      this._pages.state.currencies.deposit_fiat ?? '',
      amount,
    )
  }

  /** A whole amount in the currency of the deposit; `null` while a rate is missing. */
  transToCurrency(currency: string, amount: Amount): number | null {
    if (currency === (this._pages.state.currencies.deposit_fiat ?? '')) return Number(amount)
    const worth = this._exchange(currency, amount)
    return worth === null ? null : Math.trunc(Number(worth))
  }

  private get _offer(): Offer | null {
    const { offered: card } = this.fiat
    if (!card || this.transToCurrency(card.rewardCurrency, 0) === null) return null
    return offerOf(card, (amount) => this.transToCurrency(card.rewardCurrency, amount ?? '0')!)
  }

  /** The card's bonus on a deposit; `null` while nobody can tell. */
  getDepositActivityExtraValue(amount: number): number | null {
    if (!this.fiat.offered) return 0
    return this._offer && extraValue(this._offer, amount)
  }

  /** The percentage that a quick amount shows. */
  getDepositActivityRatio(ratioText: string, amount: number): string {
    return this._offer ? ratioOf(this._offer, ratioText, amount) : ratioText
  }

  /** The best percentage that a method or a channel shows. */
  getDepositActivityRatioRange(ratioText: string, options: readonly KxRechargeBean[]): string {
    return this._offer ? bestRatio(this._offer, ratioText, options) : ratioText
  }
}

const goesWith = (order?: Partial<RechargeOrder>) =>
  order ? trNamed('wallet_bonus_with', { amount: amountOf(order) }) : null

const termsOf = (card?: BonusDepositBean) =>
  writeJson(card ? [card.taskPushId, card.minDeposit, card.bonusLimit, card.withdrawalBet, card.rules] : null)
