import {
  type ChannelListBean,
  WalletDynamicStateBean,
  type WalletFaitSelBean,
  WalletRechargeBean,
} from '@/api/wallet/deposit_bean'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { State } from '@/kernel/controller'
import { ScrollPosition } from '@/kernel/scroll'
import { FormField } from '@/common/inputs/form_field'
import { wholeAmount, withoutBlanks } from '@/common/inputs/form_filters'

const LIVE_SUPPORT = '2'

/** How the player pays in fiat money. */
export class FiatDeposit extends State {
  fiatDepositLoading = true
  fiatDepositFailed = false
  fiatDepositList: WalletFaitSelBean[] = []

  fiatMethodIndex = 0
  fiatChannelIndex = 0
  fiatQuickAmountIndex = 0
  /** The amount was typed, no quick amount is chosen. */
  showFiatExtraAmount = false
  readonly fiatAmountController = new FormField(wholeAmount)

  /** The further fields that the channel asks for. */
  dynamicState = new WalletDynamicStateBean()
  selectedBankIndex = 0
  readonly realNameController = new FormField()
  readonly phoneController = new FormField(withoutBlanks)
  readonly accountNoController = new FormField(withoutBlanks)
  readonly holderNameController = new FormField()

  /** Of a transfer that the player makes without the cashier. */
  readonly offlineUtrController = new FormField(withoutBlanks)
  readonly offlineRealNameController = new FormField()

  get hasFiatDepositList() {
    return this.fiatDepositList.length > 0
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
  get selectedBankName() {
    return this.dynamicState.rechargeBankVOS[this.selectedBankIndex]?.bankName ?? ''
  }

  /** As a whole number; quick amounts may end in K, M or B. */
  get fiatAmount() {
    return KxMoneyTip.parseAbbreviatedNumber(this.fiatAmountController.text)
  }
  /** What the channel adds to a typed amount, in percent: that of the largest quick amount that it reaches. */
  get fiatGiveRatio() {
    const reached = this.channel?.rechargeOptions?.findLast(
      ({ amount }) => KxMoneyTip.parseAbbreviatedNumber(amount) <= this.fiatAmount,
    )
    return reached?.giveRatio ?? '0'
  }
}

/** Where the player sends coins. */
export class CryptoDeposit extends State {
  cryptoDepositLoading = true
  cryptoDepositFailed = false
  /** The networks of the coin. */
  cryptoDepositList: WalletFaitSelBean[] = []
  cryptoNetworkIndex = 0
  /** The address; it belongs to the chosen network alone. */
  cryptoRechargeInfo = new WalletRechargeBean()
}

export class DepositState extends State {
  /** The account may deposit. */
  depositAllowed = true
  /** One is on its way. */
  hasDepositInProgress = false

  fiat = new FiatDeposit()
  crypto = new CryptoDeposit()

  readonly depositScrollController = new ScrollPosition()
}
