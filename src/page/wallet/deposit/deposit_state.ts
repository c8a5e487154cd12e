import { assign } from '@/kernel/assign'
import {
  type ChannelListBean,
  type KxRechargeBean,
  type WalletFaitSelBean,
  WalletRechargeBean,
} from '@/api/wallet/deposit_bean'
import type { DepositRecords } from '@/api/wallet/wallet_records_entity'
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

/** Methods, and the networks of a coin, come without an id. */
export const nameOf = ({ network, name }: WalletFaitSelBean) => `${network} ${name}`
const amountOf = (option?: KxRechargeBean) => KxMoneyTip.parseAbbreviatedNumber(option?.amount ?? '')

/** How the player pays in fiat money. Each currency begins anew. */
export class FiatDeposit extends State {
  fiatDepositLoading = true
  /** Why the methods are not known. */
  failure: unknown = null
  fiatDepositList: WalletFaitSelBean[] = []

  /** What the player has chosen, whether it is still offered or not. */
  methodName = ''
  channelId: Id | null = null
  readonly fiatAmountController = new AmountField(
    () => locator.find('WalletPages').state.currencies.deposit_fiat ?? '',
    () => 0,
    (amount) => this._withinMaximum(amount),
  )
  form = new ChannelForm()
  /** The channel that amount and form were begun for. */
  begunFor: Id | null = null

  get hasFiatDepositList() {
    return this.fiatDepositList.length > 0
  }
  get isReady() {
    return !this.fiatDepositLoading && (this.isServiceDeposit || !!this.channel)
  }
  /** There is only one way to pay, and no choice to show. */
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
  /** The method is a talk with live support. */
  get isServiceDeposit() {
    return this.method?.type === LIVE_SUPPORT
  }

  // The amount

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
  /** The one that stands in the field; none when another amount was typed. */
  get quickAmount() {
    return this.channel?.rechargeOptions?.find((option) => amountOf(option) === this.fiatAmount)
  }
  /** As a whole number. What was typed for a channel that is closed waits until it opens again. */
  get fiatAmount() {
    return this.channel ? Number(this.fiatAmountController.amount) : 0
  }
  get isTooLittle() {
    return money(this.minimum).gt(this.fiatAmount)
  }
  /** What the channel adds, in percent: that of the largest quick amount that is reached. */
  get fiatGiveRatio() {
    const reached = () =>
      this.channel?.rechargeOptions?.findLast((option) => amountOf(option) <= this.fiatAmount)
    return (this.quickAmount ?? reached())?.giveRatio ?? '0'
  }

  // What the player taps

  selectMethod(method: WalletFaitSelBean) {
    this.methodName = nameOf(method)
    this.channelId = method.list?.[0]?.id ?? null
  }
  selectQuickAmount(option?: KxRechargeBean) {
    this.fiatAmountController.blur()
    // In full: a typed digit has to continue the number that it seems to continue.
    const amount = amountOf(option)
    assign(this.fiatAmountController, { text: amount ? String(amount) : '', error: false })
  }
}

/** Where the player sends coins. Each coin begins anew. */
export class CryptoDeposit extends State {
  cryptoDepositLoading = true
  /** There is no address to show. */
  cryptoDepositFailed = false
  failure: unknown = null
  /** The networks of the coin. */
  cryptoDepositList: WalletFaitSelBean[] = []
  /** The chosen one, whether it is still offered or not. */
  networkName = ''
  /** The address; it belongs to the chosen network alone. */
  cryptoRechargeInfo = new WalletRechargeBean()

  get network(): WalletFaitSelBean | undefined {
    return this.cryptoDepositList.find((one) => nameOf(one) === this.networkName)
  }
  /** What the address comes from; its tutorial is that of the network. */
  get channel(): ChannelListBean | undefined {
    return this.network?.list?.[0]
  }

  selectNetwork(network: WalletFaitSelBean) {
    this.networkName = nameOf(network)
    this.cryptoRechargeInfo = new WalletRechargeBean()
  }
  /** Ends the waiting, with an address or without one. */
  show(address: WalletRechargeBean | null, failure: unknown = null) {
    this.cryptoRechargeInfo = address ?? new WalletRechargeBean()
    this.cryptoDepositLoading = false
    this.cryptoDepositFailed = !address
    this.failure = failure
  }
}

export class DepositState extends State {
  /** The account may deposit. */
  depositAllowed = true
  depositsInProgress: DepositRecords[] = []

  fiat = new FiatDeposit()
  crypto = new CryptoDeposit()

  readonly depositScrollController = new ScrollPosition()

  get hasDepositInProgress() {
    return this.depositsInProgress.length > 0
  }
}
