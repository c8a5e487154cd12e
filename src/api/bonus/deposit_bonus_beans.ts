import { readJson } from '@/kernel/json'
import { reportError } from '@/kernel/logger'
import { id, list, map, number, of, or, type Reader, record, text, truth } from '@/kernel/record'

/** The bonus for a first deposit, in percent. It applies to deposits between two amounts. */
export class FirstRechargeAmountBean extends record({
  key: text,
  count: number,
  minRechargeAmount: number,
  maxRechargeAmount: number,
  bonusRatio: number,
}) {}

/** The bonus for a deposit of at least `singleRechargeAmount`, in percent. */
export class SingleRechargeAmountBean extends record({
  singleRechargeAmount: number,
  bonusAmount: number,
  bonusRatio: number,
}) {}

class RewardRules extends record({
  /** 1: the bonus is a fixed amount, 2: a percentage of the deposit. */
  rewardType: number,
  rewardCurrency: text,
  /** Empty unless the bonus is for the player's first deposit. */
  firstChargeRebateConfigList: or(list(of(FirstRechargeAmountBean)), []),
  /** Empty if the bonus is for the player's first deposit. */
  singleRechargeConfigList: or(list(of(SingleRechargeAmountBean)), []),
}) {}

/** A bonus that the player can choose for a deposit. */
export class BonusDepositBean extends record({
  /** The id of this offer. A deposit request must contain it to get the bonus. */
  taskPushId: id,
  /** The type of task in the bonus centre: 8 a single deposit, 9 the first deposit, 11 a deposit after a loss. */
  taskType: number,
  taskId: id,
  sort: number,
  bonusLimit: text,
  minDeposit: text,
  /** How many times the bonus must be bet before it can be withdrawn. */
  withdrawalBet: text,
  currency: text,
  /** The `RewardRules` of the bonus, as JSON. */
  rewardConfig: text,
  username: text,
  bonus: text,
  endTimeLong: number,
  isSelect: truth,
}) {
  /** The bonus's title in the player's language; empty if it isn't translated. */
  title = ''
  readonly rules = RewardRules.fromJson(readJson(this.rewardConfig ?? '{}'))

  get rewardCurrency() {
    return this.rules.rewardCurrency ?? this.currency ?? ''
  }
}

/** Reads a list of bonuses and leaves out unreadable ones. */
const offers: Reader<BonusDepositBean[]> = (json, key) =>
  (list(map)(json, key) ?? []).flatMap((offer) => {
    try {
      return [BonusDepositBean.fromJson(offer)]
    } catch (error) {
      reportError(error)
      return []
    }
  })

export class BonusDepositDataBean extends record({
  detailList: offers,
  /** Whether the player has chosen to deposit without a bonus. */
  withoutBonus: truth,
}) {}
