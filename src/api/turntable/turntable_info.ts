import { Decimal } from 'decimal.js'
import { type Amount, DecimalText } from '@/common/amounts/decimal_text'
import { KxFormatUtil } from '@/common/amounts/kx_format_util'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { KxSafeParser } from '@/common/parsing/kx_safe_parser'
import { type Id, id, integer, map, type Reader, record, text, truth } from '@/kernel/record'
import { decimal, FreeSpinRewardConfigVOModel } from './free_spin_reward_config'

const { safe } = KxSafeParser
const count = safe(integer, 0)
const amount = safe(text, '0.00')

const Fields = record({
  rewardCurrency: safe(text, ''),
  /** What the player has won, as the server knows it. */
  bonusAmount: amount,
  firstRandomAmount: amount,
  /** The player's own activity; 0 when there is none. */
  taskPushId: safe<Id>(id, 0),
  taskConfigId: safe<Id>(id, 0),
  /** The spins so far. */
  times: count,
  /** The spins that are left. */
  count,
  /** Milliseconds. */
  remainingActivityTime: count,
  /** Milliseconds since the epoch. */
  endTimestamp: count,
  /** The player has made a deposit, which a cash-out demands. */
  firstRecharge: safe(truth, false),
  firstRechargeRatio: safe(text, ''),
  /** The easy cash-out: 1 is due, 2 was shown. */
  easyStatus: count,
  endTime: safe(text, '0'),
  freeSpinRewardConfigVO: ((json, key) =>
    FreeSpinRewardConfigVOModel.fromJson(safe(map, {})(json, key))) as Reader<FreeSpinRewardConfigVOModel>,
  /** What a cash-out claims. */
  rewardDetailId: safe(text, ''),
})

/** The prize wheel as it stands for one player. */
export class TurntableInfo extends Fields {
  /** When it came, in milliseconds since the epoch. */
  receivedTime = 0
  /** The amount on show: it runs ahead of the server's when something was won. */
  myAmount = '0.00'
  remainingSeconds: number
  spinCount: number

  constructor(values?: ConstructorParameters<typeof Fields>[0]) {
    super(values)
    this.remainingSeconds = Math.trunc(this.remainingActivityTime / 1000)
    this.spinCount = this.count
    for (const reward of this.freeSpinRewardConfigVO.rewardConfigList) reward.currencySymbol = this.currency
    this.getDiyData()
  }

  /** Shows another amount, or the server's. */
  getDiyData({ newAmount = '' } = {}) {
    if (this.bonusAmount) this.myAmount = newAmount || this.bonusAmount
  }

  /** Without one there is no wheel for this player. */
  get hasTask() {
    return !!this.taskPushId || !!this.taskConfigId
  }

  /** The symbol of its currency. */
  get currency() {
    return KxMoneyTip.currency(this.rewardCurrency)
  }

  get targetAmount() {
    return this.freeSpinRewardConfigVO.freeRewardAmount || '0.00'
  }

  /** What is missing until the amount can be cashed out. */
  get shortAmount() {
    return Decimal.max(0, decimal(this.targetAmount).minus(decimal(this.myAmount))).toFixed(2)
  }

  get isReached() {
    return Number(this.shortAmount) === 0
  }

  /** From 0 to 1. */
  get progress() {
    const target = decimal(this.targetAmount)
    if (target.lte(0)) return 1
    return decimal(this.myAmount).div(target).clamp(0, 1).toDecimalPlaces(4, Decimal.ROUND_DOWN).toNumber()
  }

  // By the server's amount

  /** Percent; above 100 when more was won than can be cashed out. */
  get bonusAmountRate() {
    const target = decimal(this.targetAmount)
    if (target.isZero()) return '0'
    return KxFormatUtil.formatAmountZero(decimal(this.bonusAmount).div(target).times(100).toFixed())
  }

  get bonusAmountPoint() {
    return Number(this.bonusAmountRate) / 100
  }

  get remainingAmount() {
    return decimal(this.targetAmount).minus(decimal(this.bonusAmount)).toFixed(2)
  }

  get showBonusAmount() {
    return TurntableInfo.formatToTwoDecimalPlaces(this.bonusAmount)
  }

  static formatToTwoDecimalPlaces(amount: Amount, { rounding = false } = {}) {
    const value = DecimalText.tolerant(amount)
    return rounding ? value.round(2) : value.cut(2)
  }
}
