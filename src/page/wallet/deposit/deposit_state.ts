import { type ChannelListBean, type WalletFaitSelBean, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import type { DepositRecords } from '@/api/wallet/wallet_records_entity'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { amountText, money } from '@/common/amounts/money'
import { FormField } from '@/common/inputs/form_field'
import { wholeAmount, withoutBlanks } from '@/common/inputs/form_filters'
import { State } from '@/kernel/controller'
import { ScrollPosition } from '@/kernel/scroll'
import { ChannelForm } from './channel_form'

const LIVE_SUPPORT = '2'
const ONLY_QUICK_AMOUNTS = 1
const NO_LIMIT = '100000000'

/** How the player pays in fiat money. Each currency begins anew. */
export class FiatDeposit extends State {
  fiatDepositLoading = true
  fiatDepositFailed = false
  fiatDepositList: WalletFaitSelBean[] = []

  fiatMethodIndex = 0
  fiatChannelIndex = 0
  fiatQuickAmountIndex = 0
  readonly fiatAmountController = new FormField((next, before) =>
    this._withinMaximum(wholeAmount(next, before) ?? before),
  )
  form = new ChannelForm()

  /** Of a transfer that the player makes without the cashier. */
  readonly offlineUtrController = new FormField(withoutBlanks)
  readonly offlineRealNameController = new FormField()

  get hasFiatDepositList() {
    return this.fiatDepositList.length > 0
  }
  get isReady() {
    return this.hasFiatDepositList && !this.fiatDepositLoading && !this.fiatDepositFailed
  }
  get method(): WalletFaitSelBean | undefined {
    return this.fiatDepositList[this.fiatMethodIndex]
  }
  get channel(): ChannelListBean | undefined {
    return this.method?.list?.[this.fiatChannelIndex]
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
  get quickAmount() {
    return this.channel?.rechargeOptions?.[this.fiatQuickAmountIndex]
  }
  /** As a whole number; quick amounts may end in K, M or B. */
  get fiatAmount() {
    return KxMoneyTip.parseAbbreviatedNumber(this.fiatAmountController.text)
  }
  /** The amount was typed, no quick amount is chosen. */
  get showFiatExtraAmount() {
    return this.fiatAmount !== KxMoneyTip.parseAbbreviatedNumber(this.quickAmount?.amount ?? '')
  }
  /** What the channel adds, in percent: that of the largest quick amount that is reached. */
  get fiatGiveRatio() {
    if (!this.showFiatExtraAmount) return this.quickAmount?.giveRatio ?? '0'
    const reached = this.channel?.rechargeOptions?.findLast(
      ({ amount }) => KxMoneyTip.parseAbbreviatedNumber(amount) <= this.fiatAmount,
    )
    return reached?.giveRatio ?? '0'
  }

  // What the player taps

  selectMethod(index: number) {
    Object.assign(this, { fiatMethodIndex: index, fiatChannelIndex: 0 })
  }
  selectQuickAmount(index: number) {
    this.fiatQuickAmountIndex = index
    this.fiatAmountController.blur()
    // In full: a typed digit has to continue the number that it seems to continue.
    const amount = KxMoneyTip.parseAbbreviatedNumber(this.quickAmount?.amount ?? '')
    Object.assign(this.fiatAmountController, { text: amount ? String(amount) : '', error: false })
  }
}

/** Where the player sends coins. Each coin begins anew. */
export class CryptoDeposit extends State {
  cryptoDepositLoading = true
  cryptoDepositFailed = false
  /** The networks of the coin. */
  cryptoDepositList: WalletFaitSelBean[] = []
  cryptoNetworkIndex = 0
  /** The address; it belongs to the chosen network alone. */
  cryptoRechargeInfo = new WalletRechargeBean()

  get network(): WalletFaitSelBean | undefined {
    return this.cryptoDepositList[this.cryptoNetworkIndex]
  }
  /** What the address comes from; its tutorial is that of the network. */
  get channel(): ChannelListBean | undefined {
    return this.network?.list?.[0]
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
