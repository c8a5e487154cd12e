import { assign } from '@/kernel/assign'
import {
  type ChannelListBean,
  type KxRechargeBean,
  type WalletFaitSelBean,
  WalletRechargeBean,
} from '@/api/wallet/deposit_bean'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { amountText, money } from '@/common/amounts/money'
import { AmountField } from '@/common/inputs/amount_field'
import { State } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import type { Id } from '@/kernel/record'
import { ScrollPosition } from '@/kernel/scroll'
import { ChannelForm } from './channel_form'

const LIVE_SUPPORT = '2'
const ONLY_QUICK_AMOUNTS = 1
const NO_LIMIT = '100000000'
const HIDDEN = 1

/** Identifies a payment method or a crypto network: the server gives them no id. */
export const nameOf = ({ network, name }: WalletFaitSelBean) => `${network} ${name}`
const amountOf = (option?: KxRechargeBean) => KxMoneyTip.parseAbbreviatedNumber(option?.amount ?? '')

/** The state of the page for fiat deposits. It is replaced by a new, empty one when the currency changes. */
export class FiatDeposit extends State {
  fiatDepositLoading = true
  /** The error if the payment methods could not be loaded. */
  failure: unknown = null
  fiatDepositList: WalletFaitSelBean[] = []

  /** The chosen payment method and provider (`channel`). They are kept even if the server no longer offers them. */
  methodName = ''
  channelId: Id | null = null
  readonly fiatAmountController = new AmountField(
    () => locator.find('WalletPages').state.currencies.deposit_fiat ?? '',
    () => 0,
    (amount) => this._withinMaximum(amount),
  )
  form = new ChannelForm()
  /** The payment provider that the form belongs to. If the player chooses another provider, the form is reset. */
  begunFor: Id | null = null

  get hasFiatDepositList() {
    return this.fiatDepositList.length > 0
  }
  /** Whether there is a form to submit: `false` if the chosen payment provider is no longer offered. */
  get hasForm() {
    return this.isServiceDeposit || !!this.channel
  }
  /** Whether the form can be submitted. Until the payment methods have reloaded, those of the last visit are shown. */
  get isReady() {
    return !this.fiatDepositLoading && this.hasForm
  }
  /** Whether the operator hides the list of payment methods. The first method is used then. */
  get hidesMethods() {
    return this.fiatDepositList[0]?.rechargeParentHide === HIDDEN
  }
  get hidesChannels() {
    return this.method?.rechargeSubHide === HIDDEN
  }
  get method(): WalletFaitSelBean | undefined {
    const methods = this.fiatDepositList
    return this.hidesMethods ? methods[0] : methods.find((one) => nameOf(one) === this.methodName)
  }
  get channel(): ChannelListBean | undefined {
    const channels = this.method?.list ?? []
    return this.hidesChannels ? channels[0] : channels.find(({ id }) => id === this.channelId)
  }
  /** Whether the player deposits by chatting with live support, instead of filling in the form. */
  get isServiceDeposit() {
    return this.method?.type === LIVE_SUPPORT
  }

  get minimum() {
    return this.channel?.rechargeMin ?? '1'
  }
  private _withinMaximum(amount: string) {
    const told = money(this.channel?.rechargeMax)
    const maximum = told.gt(0) ? told : money(NO_LIMIT)
    return money(amount).gt(maximum) ? amountText(maximum, 0) : amount
  }
  get isAmountFixed() {
    return this.channel?.moneyType === ONLY_QUICK_AMOUNTS
  }
  /** The preset amount (a button) that equals the amount in the field; `undefined` if there is none. */
  get quickAmount() {
    return this.channel?.rechargeOptions?.find((option) => amountOf(option) === this.fiatAmount)
  }
  /**
   * The amount that the player has entered. 0 if no payment provider (`channel`) is chosen, or if the chosen one is no
   * longer offered.
   */
  get fiatAmount() {
    return this.channel ? Number(this.fiatAmountController.amount) : 0
  }
  get isTooLittle() {
    return money(this.minimum).gt(this.fiatAmount)
  }
  /**
   * How much the payment provider adds to the deposit, in percent. Each preset amount has its own percentage. For a
   * typed amount, the percentage of the next smaller preset amount applies.
   */
  get fiatGiveRatio() {
    const reached = () =>
      this.channel?.rechargeOptions?.findLast((option) => amountOf(option) <= this.fiatAmount)
    return (this.quickAmount ?? reached())?.giveRatio ?? '0'
  }

  /** Selects a method for the player. An amount that he has chosen stays. */
  suggestMethod(method: WalletFaitSelBean) {
    this.methodName = nameOf(method)
    this.channelId = method.list?.[0]?.id ?? null
  }
  selectMethod(method: WalletFaitSelBean) {
    this.suggestMethod(method)
    this.fiatAmountController.isTouched = false
  }
  selectChannel({ id }: ChannelListBean) {
    this.channelId = id
    this.fiatAmountController.isTouched = false
  }
  selectQuickAmount(option: KxRechargeBean) {
    this.fiatAmountController.blur()
    this.suggestAmount(option)
    this.fiatAmountController.isTouched = true
  }
  /** Fills in an amount that the player hasn't chosen himself. */
  suggestAmount(option?: KxRechargeBean) {
    // "10K" is written as "10000", so that the player can add or delete digits.
    const amount = amountOf(option)
    const text = amount ? String(amount) : ''
    assign(this.fiatAmountController, { text, error: false, isTouched: false })
  }
}

/** The state of the page for crypto deposits. It is replaced by a new, empty one when the coin changes. */
export class CryptoDeposit extends State {
  cryptoDepositLoading = true
  /** Whether no address could be loaded. An error message then replaces the address. */
  cryptoDepositFailed = false
  failure: unknown = null
  /** The networks of the coin. */
  cryptoDepositList: WalletFaitSelBean[] = []
  /** The chosen network. It is kept even if the server no longer offers it. */
  networkName = ''
  /** The player's deposit address on the chosen network. */
  cryptoRechargeInfo = new WalletRechargeBean()

  get network(): WalletFaitSelBean | undefined {
    return this.cryptoDepositList.find((one) => nameOf(one) === this.networkName)
  }
  /** The settings of the chosen network: the id for requesting the deposit address, and the tutorial. */
  get channel(): ChannelListBean | undefined {
    return this.network?.list?.[0]
  }

  selectNetwork(network: WalletFaitSelBean) {
    this.networkName = nameOf(network)
    this.cryptoRechargeInfo = new WalletRechargeBean()
  }
  /** Replaces the loading dots by the address or, with `null`, by an error message. */
  show(address: WalletRechargeBean | null, failure: unknown = null) {
    this.cryptoRechargeInfo = address ?? new WalletRechargeBean()
    this.cryptoDepositLoading = false
    this.cryptoDepositFailed = !address
    this.failure = failure
  }
}

export class DepositState extends State {
  /** Whether the operator allows the player to deposit. */
  depositAllowed = true
  /** Whether deposits are in progress; `null` until the server has answered. */
  hasDepositInProgress: boolean | null = null

  fiat = new FiatDeposit()
  crypto = new CryptoDeposit()

  readonly depositScrollController = new ScrollPosition()
}
