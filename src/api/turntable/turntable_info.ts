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
  /** The amount that the player has won, according to the server. */
  bonusAmount: amount,
  firstRandomAmount: amount,
  /** The id of the player's own prize wheel; 0 if he has none. */
  taskPushId: safe<Id>(id, 0),
  taskConfigId: safe<Id>(id, 0),
  /** How many spins the player has made. */
  times: count,
  /** How many spins the player has left. */
  count,
  /** How many milliseconds are left until the prize wheel's activity ends. */
  remainingActivityTime: count,
  /** Milliseconds since the epoch. */
  endTimestamp: count,
  /** Whether the player has made the deposit that a payout requires. */
  firstRecharge: safe(truth, false),
  firstRechargeRatio: safe(text, ''),
  /** The page "easy cash-out", which gives away free spins. 1: the page has to be shown. 2: it was shown already. */
  easyStatus: count,
  endTime: safe(text, '0'),
  freeSpinRewardConfigVO: ((json, key) =>
    FreeSpinRewardConfigVOModel.fromJson(safe(map, {})(json, key))) as Reader<FreeSpinRewardConfigVOModel>,
  /** The id of the reward to claim for a payout. */
  rewardDetailId: safe(text, ''),
})

/** The state of a player's prize wheel. */
export class TurntableInfo extends Fields {
  /** When the record was received, in milliseconds since the epoch. */
  receivedTime = 0
  /** The amount won, as the page shows it. A new win is added at once, before the server's record is reloaded. */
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

  /** Sets the amount that the page shows: to `newAmount`, or else to the server's `bonusAmount`. */
  getDiyData({ newAmount = '' } = {}) {
    if (this.bonusAmount) this.myAmount = newAmount || this.bonusAmount
  }

  /** Whether the player can use a prize wheel at all. */
  get hasTask() {
    return !!this.taskPushId || !!this.taskConfigId
  }

  /** The currency's symbol. */
  get currency() {
    return KxMoneyTip.currency(this.rewardCurrency)
  }

  get targetAmount() {
    return this.freeSpinRewardConfigVO.freeRewardAmount || '0.00'
  }

  /** The amount that is missing before the player can cash out. */
  get shortAmount() {
    return Decimal.max(0, decimal(this.targetAmount).minus(decimal(this.myAmount))).toFixed(2)
  }

  get isReached() {
    return Number(this.shortAmount) === 0
  }

  /** The progress towards a payout, from 0 to 1. */
  get progress() {
    const target = decimal(this.targetAmount)
    if (target.lte(0)) return 1
    return decimal(this.myAmount).div(target).clamp(0, 1).toDecimalPlaces(4, Decimal.ROUND_DOWN).toNumber()
  }

  /** `bonusAmount` as a percentage of the amount that a payout requires; it can exceed 100. */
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
