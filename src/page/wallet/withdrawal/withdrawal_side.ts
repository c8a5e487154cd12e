import { type CashExchangeLIst, type SubFiatTypeBean, WalletConfigFee } from '@/api/wallet/withdraw_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { money } from '@/common/amounts/money'
import type { Option } from '@/common/form/option'
import { State } from '@/kernel/controller'
import type { Id } from '@/kernel/record'
import { AmountField } from '@/common/inputs/amount_field'
import { blockOf } from './blocks'
import {
  brokenLimit,
  calculateFee,
  computeMaxAmount,
  computeMaxMoney,
  freeQuota,
  freeTimesOf,
  monthLimitOf,
  quotaCurrencyOf,
} from './fees'

/** What a withdrawal is taken from. */
export interface Purse {
  /** In capital letters. */
  readonly currency: string
  readonly balance: string
  /** The site's base currency. */
  readonly siteCurrency: string
  /** `null` while a rate is missing. */
  exchange(from: string, to: string, amount: Amount): string | null
  loadRates(): Promise<unknown>
}

/** What can be withdrawn a month without a fee, in the currency that it is counted in; `null` while a rate is missing. */
export function monthQuota(config: WalletConfigFee, purse: Purse): string | null {
  const currency = quotaCurrencyOf(config)
  const limit = monthLimitOf(config)
  const isOffered = config.configVipRewardVO?.cashFreeType === 1 && currency && money(limit).gt(0)
  return isOffered ? purse.exchange(purse.siteCurrency, currency, limit) : '0'
}

/** What the player chooses and types. */
export class SideInputs extends State {
  /** The chosen fiat method; `null` while none is. */
  methodId: Id | null = null
  /** The chosen network of a coin; empty while none is. */
  network = ''
  /** The currency that the player would rather be paid in; empty until one is chosen. */
  selectedCurrencyExchange = ''
  readonly amountController = new AmountField(
    () => this.purse.currency,
    () => this.decimals,
  )

  constructor(
    readonly isCrypto: boolean,
    readonly purse: Purse,
  ) {
    super()
  }

  /** Fiat money is paid out in whole units. */
  get decimals() {
    return this.isCrypto ? 8 : 0
  }
}

/** A coin that has one network alone may name none. */
export const networksOf = ({ networks }: SubFiatTypeBean) => (networks ?? '').split(',')

/**
 * Withdrawals of one kind, fiat or crypto. It keeps what the server told and what the player typed; limits, fees and
 * the look of the amount follow from these, so that none of them can be out of date.
 */
export class WithdrawalSide extends SideInputs {
  cashConfigLoading = true
  /** Why nothing is known of the currency. */
  failure: unknown = null
  /** Fiat: the methods. Crypto: what holds for the coin on some of its networks. */
  cashConfigList: SubFiatTypeBean[] = []
  walletConfigFee = new WalletConfigFee()
  /** When the maintenance ends for which the form gives way to a notice. */
  adjustEndTime: number | null = null

  get currency() {
    return this.purse.currency
  }
  get balance() {
    return this.purse.balance
  }

  /** There is nothing to show: no answer, or one without a way to withdraw. */
  get cashConfigFailed() {
    return this.failure !== null || !this.cashConfigList.length
  }
  /** What the player has chosen: its limits and fees hold, and the order names it. */
  get method(): SubFiatTypeBean | undefined {
    return this.cashConfigList.find((one) =>
      this.isCrypto ? networksOf(one).includes(this.network) : one.id === this.methodId,
    )
  }
  get singleLimitMoneyMin() {
    return this.method?.singleLimitMoneyMin ?? ''
  }
  get singleLimitMoneyMax() {
    return this.method?.singleLimitMoneyMax ?? ''
  }
  /** All that the coin can be sent on. */
  get networks(): Option[] {
    const networks = this.cashConfigList.flatMap((one) =>
      networksOf(one).map((value, i) => {
        const { fullName, name } = one.networksList?.[i] ?? {}
        return { value, label: name ? `${value}-${fullName ?? ''}(${name})` : value }
      }),
    )
    return networks.filter(({ value }, i) => value && networks.findIndex((one) => one.value === value) === i)
  }

  // Other currencies to be paid in

  get cashExchangeList(): CashExchangeLIst[] {
    return this.cashConfigList.at(-1)?.cashExchangeLIst ?? []
  }
  /** The chosen one, or the first while none has been chosen. */
  get exchangeTarget(): CashExchangeLIst | undefined {
    const wanted = this.selectedCurrencyExchange.toUpperCase()
    const targets = this.cashExchangeList
    if (!wanted) return targets[0]
    return targets.find(({ exchangeCurrency }) => exchangeCurrency?.toUpperCase() === wanted)
  }

  // What the server asks before a withdrawal

  get exchangeNeedWater() {
    return this.walletConfigFee.exchangeNeedWater ?? ''
  }
  get remainBalance() {
    return this.walletConfigFee.remainBalance ?? ''
  }
  get remainingWithdrawalsNumber() {
    return this.walletConfigFee.remainingWithdrawalsNumber ?? 0
  }
  /** Withdrawals that are left today. */
  get leftToday() {
    return (this.walletConfigFee.dayCashCount ?? 0) - (this.walletConfigFee.datWithdrawCount ?? 0)
  }
  /** Why nothing can be withdrawn; `null` when nothing is in the way. */
  get block(): string | null {
    return this._blockOf(this.method)
  }
  private _blockOf(method?: SubFiatTypeBean) {
    const { currency, balance, exchangeNeedWater, remainBalance, remainingWithdrawalsNumber, leftToday } =
      this
    const minimum = method?.singleLimitMoneyMin ?? ''
    const asked = { exchangeNeedWater, remainBalance, remainingWithdrawalsNumber, leftToday }
    return blockOf({ currency, balance, minimum, ...asked })
  }
  /** What pays out the balance; all that there is while nothing does. */
  get payable(): SubFiatTypeBean[] {
    const payable = this.cashConfigList.filter((one) => !this._blockOf(one))
    return payable.length ? payable : this.cashConfigList
  }

  // Fees

  /** 1: free up to an amount a month; otherwise so many times a day. */
  get cashFreeType() {
    return this.walletConfigFee.configVipRewardVO?.cashFreeType ?? 0
  }
  /** Free withdrawals a day, for levels that count them. */
  get dayCashTimes() {
    return this.cashFreeType === 2 ? freeTimesOf(this.walletConfigFee) : 0
  }
  /** Those that are left. */
  get feeCashTimes() {
    return Math.max(0, this.dayCashTimes - (this.walletConfigFee.alreadyWithdrawCount ?? 0))
  }
  /** What can still be withdrawn without a fee. */
  get maxAmount(): string {
    // The form waits for the rates: a currency that has none then is not free.
    return freeQuota(this.walletConfigFee, monthQuota(this.walletConfigFee, this.purse) ?? '0')
  }
  private get _tariff() {
    const { isCrypto, walletConfigFee: config, maxAmount } = this
    // For levels that count withdrawals no amount is free.
    const freeQuota = this.cashFreeType === 1 ? maxAmount : '0'
    return { config, isCrypto, freeQuota, target: this.method?.cashExchangeLIst?.[0] }
  }
  /** The most that can be withdrawn now. */
  get maximumValue(): string {
    const most = computeMaxMoney(this._tariff, this.balance, this.remainBalance)
    return computeMaxAmount(this.singleLimitMoneyMax, most, this.decimals)
  }
  /** Of the typed amount. */
  get withdrawFee(): string {
    return calculateFee(this._tariff, this.amountController.amount)
  }

  // The typed amount

  /** Which limit it breaks. */
  get brokenLimit(): 'min' | 'max' | null {
    const { amount } = this.amountController
    return amount ? brokenLimit(amount, this.singleLimitMoneyMin, this.maximumValue) : null
  }
  /** 0 wrong, 2 at rest, 4 being typed. */
  get amountState(): 0 | 2 | 4 {
    const { focused, error, text } = this.amountController
    if (this.brokenLimit || (error && !text)) return 0
    return focused ? 4 : 2
  }
}
