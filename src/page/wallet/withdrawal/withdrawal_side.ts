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

/** The wallet that a withdrawal form uses, with exchange rates for it. */
export interface Purse {
  /** The currency's code, in capital letters. */
  readonly currency: string
  readonly balance: string
  /** The operator's base currency. */
  readonly siteCurrency: string
  /** Converts an amount; returns `null` while an exchange rate is missing. */
  exchange(from: string, to: string, amount: Amount): string | null
  loadRates(): Promise<unknown>
}

/**
 * Returns the amount that is free of fees each month, converted to the currency in which the server counts it; `null`
 * while an exchange rate is missing.
 */
export function monthQuota(config: WalletConfigFee, purse: Purse): string | null {
  const currency = quotaCurrencyOf(config)
  const limit = monthLimitOf(config)
  return currency && money(limit).gt(0) ? purse.exchange(purse.siteCurrency, currency, limit) : '0'
}

/** The player's entries in a withdrawal form. */
export class SideInputs extends State {
  /** The chosen fiat method; `null` if none is chosen. */
  methodId: Id | null = null
  /** The chosen network of a coin; empty if none is chosen. */
  network = ''
  /** The currency that the player wants to exchange his money for; empty until he has chosen one. */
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

  /** How many decimals an amount can have. Fiat money is paid out without cents. */
  get decimals() {
    return this.isCrypto ? 8 : 0
  }
}

/** Returns a coin's networks. If the server names none, the coin has only one, and the result is `['']`. */
export const networksOf = ({ networks }: SubFiatTypeBean) => (networks ?? '').split(',')

/**
 * The data of one withdrawal form, fiat or crypto. Only the server's data and the player's entries are stored. Limits
 * and fees are computed from them whenever they are read, so they are never outdated.
 */
export class WithdrawalSide extends SideInputs {
  cashConfigLoading = true
  /** The error that kept the form from loading; `null` if there was none. */
  failure: unknown = null
  /** Fiat: the withdrawal methods. Crypto: the coin's limits and fees, each entry for one or more networks. */
  cashConfigList: SubFiatTypeBean[] = []
  walletConfigFee = new WalletConfigFee()
  /** When the current maintenance ends; until then, a notice replaces the form. `null`: there is no maintenance. */
  adjustEndTime: number | null = null

  get currency() {
    return this.purse.currency
  }
  get balance() {
    return this.purse.balance
  }

  /** Whether there is no form to show, because loading failed or the server offers no methods. */
  get cashConfigFailed() {
    return this.failure !== null || !this.cashConfigList.length
  }
  /** The chosen fiat method, or for a coin, the limits and fees of the chosen network. */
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
  get networks(): Option[] {
    const networks = this.cashConfigList.flatMap((one) =>
      networksOf(one).map((value, i) => {
        const { fullName, name } = one.networksList?.[i] ?? {}
        return { value, label: name ? `${value}-${fullName ?? ''}(${name})` : value }
      }),
    )
    return networks.filter(({ value }, i) => value && networks.findIndex((one) => one.value === value) === i)
  }

  get cashExchangeList(): CashExchangeLIst[] {
    return this.cashConfigList.at(-1)?.cashExchangeLIst ?? []
  }
  /** The currency to exchange to: the one that the player has chosen, or else the first. */
  get exchangeTarget(): CashExchangeLIst | undefined {
    const wanted = this.selectedCurrencyExchange.toUpperCase()
    const targets = this.cashExchangeList
    if (!wanted) return targets[0]
    return targets.find(({ exchangeCurrency }) => exchangeCurrency?.toUpperCase() === wanted)
  }

  get exchangeNeedWater() {
    return this.walletConfigFee.exchangeNeedWater ?? ''
  }
  get remainBalance() {
    return this.walletConfigFee.remainBalance ?? ''
  }
  get remainingWithdrawalsNumber() {
    return this.walletConfigFee.remainingWithdrawalsNumber ?? 0
  }
  /** How many more withdrawals are allowed today. */
  get leftToday() {
    return (this.walletConfigFee.dayCashCount ?? 0) - (this.walletConfigFee.datWithdrawCount ?? 0)
  }
  /** The text that says why the player can't withdraw; `null` if he can. */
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
  /** The methods that can pay out the current balance, or all methods if none can. */
  get payable(): SubFiatTypeBean[] {
    const payable = this.cashConfigList.filter((one) => !this._blockOf(one))
    return payable.length ? payable : this.cashConfigList
  }

  /** 1: withdrawals are free up to an amount per month. Otherwise, a number of withdrawals per day is free. */
  get cashFreeType() {
    return this.walletConfigFee.configVipRewardVO?.cashFreeType ?? 0
  }
  /** How many withdrawals per day are free. 0 if the VIP level has a free amount per month instead. */
  get dayCashTimes() {
    return this.cashFreeType === 2 ? freeTimesOf(this.walletConfigFee) : 0
  }
  /** The amount that can still be withdrawn without a fee. The largest possible amount is `maximumValue`. */
  get maxAmount(): string {
    // A currency without an exchange rate has no free amount. (The form is shown only after the rates have loaded.)
    return freeQuota(this.walletConfigFee, monthQuota(this.walletConfigFee, this.purse) ?? '0')
  }
  private get _tariff() {
    const { isCrypto, walletConfigFee: config, maxAmount: freeQuota } = this
    return { config, isCrypto, freeQuota, target: this.method?.cashExchangeLIst?.[0] }
  }
  /** The largest amount that the player can withdraw now. */
  get maximumValue(): string {
    const most = computeMaxMoney(this._tariff, this.balance, this.remainBalance)
    return computeMaxAmount(this.singleLimitMoneyMax, most, this.decimals)
  }
  /** The fee for the typed amount. */
  get withdrawFee(): string {
    return calculateFee(this._tariff, this.amountController.amount)
  }

  /** Which limit the typed amount breaks; `null` if it breaks neither, or if nothing is typed. */
  get brokenLimit(): 'min' | 'max' | null {
    const { amount } = this.amountController
    return amount ? brokenLimit(amount, this.singleLimitMoneyMin, this.maximumValue) : null
  }
  /** The state of the amount field: 0 is invalid, 2 is valid or empty, 4 is being edited. */
  get amountState(): 0 | 2 | 4 {
    const { focused, error, text } = this.amountController
    if (this.brokenLimit || (error && !text)) return 0
    return focused ? 4 : 2
  }
}
