import { Decimal } from 'decimal.js'
import { type Amount, DecimalText } from '@/common/amounts/decimal_text'
import { KxSafeParser } from '@/common/parsing/kx_safe_parser'
import { integer, list, of, or, type Reader, record, text, truth } from '@/kernel/record'
import { Application } from '@/session/application'
import { tr } from '@/translation/message'

const { safe, parseDouble } = KxSafeParser
const wording = safe(text, '')
const count = safe(integer, 0)

/** Converts an amount for exact calculations. A text that is no number counts as 0. */
export const decimal = (amount: Amount) => new Decimal(String(DecimalText.tolerant(amount)))

/** Reads an amount without trailing zeros: "5.50" becomes "5.5". */
const plain: Reader<string> = (json, key) => decimal(safe(text, '0')(json, key)).toFixed()

export enum RewardType {
  range = 1,
  amount,
  nothing,
  cashOut,
  spins,
  fixedAmount,
}

/** A segment of the wheel. */
export class RewardConfigListModel extends record({
  /** The segment's number on the wheel, starting with 1. */
  level: count,
  icon: wording,
  type: count as Reader<RewardType>,
  count: wording,
  amount: plain,
  maxAmount: plain,
  waterMultiple: wording,
  weight: count,
}) {
  currencySymbol = ''

  get displayText() {
    const amount = this.currencySymbol + this.amount
    switch (this.type) {
      case RewardType.range:
        return `${amount}-${this.maxAmount}`
      case RewardType.amount:
      case RewardType.fixedAmount:
        return amount
      case RewardType.nothing:
        return tr('spins_thank_you')
      case RewardType.cashOut:
        return tr('freeSpin_multiple_cashOut')
      case RewardType.spins:
        return `Spin×${Math.trunc(parseDouble(this.count))}`
      default:
        return ''
    }
  }
}

const rate = { level: count, remainingAmountRate: wording, weight: count }
export class WhiteRandomAmountListModel extends record(rate) {}
export class RandomAmountList1Model extends record(rate) {}
export class RandomAmountList2Model extends record(rate) {}

/** The rules of the prize wheel in one language, as HTML. */
export class RulesContentListModel extends record({ content: wording, language: wording }) {}

/** The text that is sent with a shared link (`content`), and the text on the poster that is shared (`imgContent`). */
export class ShareContentListModel extends record({
  content: wording,
  imgContent: wording,
  language: wording,
}) {}

const rows = <T>(type: Parameters<typeof of<T>>[0]): Reader<T[]> => or(list(of(type)), [])

/** The operator's settings for the prize wheel. */
export class FreeSpinRewardConfigVOModel extends record({
  firstImg: wording,
  secondImg: wording,
  sideImg: wording,
  taskImg: wording,
  duration: wording,
  /**
   * 1: the page "easy cash-out", which gives away free spins, may open as soon as the prize wheel has loaded.
   * Otherwise the page opens only after a spin.
   */
  animation: count,
  firstRewardAmountMax: wording,
  firstRewardAmountMin: wording,
  /** The amount that the player must win before he can cash out. */
  freeRewardAmount: safe(text, '0.00'),
  inviteAutoWhite: safe(truth, false),
  lotteryTimesTypes: wording,
  randomAmountList1: rows(RandomAmountList1Model),
  randomAmountList2: rows(RandomAmountList2Model),
  randomTimes: count,
  remainingCompletedAmount: wording,
  rewardConfigList: rows(RewardConfigListModel),
  rulesContentList: rows(RulesContentListModel),
  shareContentList: rows(ShareContentListModel),
  shareDomain: wording,
  triggerReward: wording,
  /** How many free spins the page "easy cash-out" gives away. */
  triggerRewardCount: count,
  whiteRandomAmountList: rows(WhiteRandomAmountListModel),
  whiteRemainingCompletedAmount: wording,
}) {
  /** The rules in the player's language, or else in the first language available. */
  findRulesContentForLanguage() {
    const rules = this.rulesContentList
    const own = rules.find(({ language }) => language === Application.languageCode())
    return (own ?? rules[0])?.content ?? ''
  }
}
