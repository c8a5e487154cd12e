import { readJson } from '@/kernel/json'
import { reportError } from '@/kernel/logger'
import { id, list, map, number, of, or, type Reader, record, text, truth } from '@/kernel/record'

/** A band of first deposits and its bonus, in percent. */
export class FirstRechargeAmountBean extends record({
  key: text,
  count: number,
  minRechargeAmount: number,
  maxRechargeAmount: number,
  bonusRatio: number,
}) {}

/** What a deposit of at least so much earns, in percent. */
export class SingleRechargeAmountBean extends record({
  singleRechargeAmount: number,
  bonusAmount: number,
  bonusRatio: number,
}) {}

class RewardRules extends record({
  /** 2: the bonus is a part of the deposit. */
  rewardType: number,
  rewardCurrency: text,
  /** Of a first deposit only. */
  firstChargeRebateConfigList: or(list(of(FirstRechargeAmountBean)), []),
  /** Of all others. */
  singleRechargeConfigList: or(list(of(SingleRechargeAmountBean)), []),
}) {}

/** A bonus that a deposit can be tied to. */
export class BonusDepositBean extends record({
  /** As it was given to this player; ties a deposit to it. */
  taskPushId: id,
  /** As in the bonus centre: 8 a single deposit, 9 the first one, 11 after a loss. */
  taskType: number,
  taskId: id,
  sort: number,
  bonusLimit: text,
  minDeposit: text,
  /** How often the bonus must be played through. */
  withdrawalBet: text,
  currency: text,
  /** A JSON object. */
  rewardConfig: text,
  username: text,
  bonus: text,
  endTimeLong: number,
  isSelect: truth,
}) {
  /** In the player's language; empty without one. */
  title = ''
  readonly rules = RewardRules.fromJson(readJson(this.rewardConfig ?? '{}'))

  get rewardCurrency() {
    return this.rules.rewardCurrency ?? this.currency ?? ''
  }
}

/** One that cannot be read is left out. */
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
  /** The player has chosen to deposit without a bonus. */
  withoutBonus: truth,
}) {}
