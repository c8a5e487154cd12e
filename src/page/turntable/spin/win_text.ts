/*
 * Puts the outcome of a spin into words: `winText` joins a label, the title that `winTitle` picks
 * by reward type, and, if the reward is money, the amount that `amountOf` formats.
 */
import { RewardType } from '@/api/turntable/free_spin_reward_config'
import type { FreeSpinData } from '@/api/turntable/turntable_records'
import { KxFormatUtil } from '@/common/amounts/kx_format_util'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { KxSafeParser } from '@/common/parsing/kx_safe_parser'
import { tr, trNamed } from '@/translation/message'

export const spinsOf = ({ amount }: FreeSpinData) => Math.trunc(KxSafeParser.parseDouble(amount))

export const amountOf = ({ amount }: FreeSpinData, currency: string) =>
  `+${KxMoneyTip.currency(currency)}${KxFormatUtil.formatWithCommas(amount ?? '0.00')}`

/** Describes the result of a spin, without the amount. */
export function winTitle(win: FreeSpinData) {
  switch (win.type) {
    case RewardType.amount:
      return tr('spins_deposited_wallet')
    case RewardType.nothing:
      return tr('spins_thank_you')
    case RewardType.cashOut:
      return tr('freeSpin_multiple_cashOut')
    case RewardType.spins:
      return spinsOf(win) === 1 ? tr('spins_one') : trNamed('spins_times', { amount: spinsOf(win) })
    default:
      return ''
  }
}

/**
 * `range` and `fixedAmount` have no title in `winTitle`, so their line is just the label and the
 * amount.
 */
const MONEY = [RewardType.range, RewardType.amount, RewardType.fixedAmount]

/** The whole result of a spin in one line, for players who have left the prize wheel. */
export function winText(win: FreeSpinData, currency: string) {
  // U+2068 and U+2069 isolate the amount, so its sign, symbol and digits keep their order in
  // right-to-left text.
  const amount = MONEY.includes(win.type!) ? `\u2068${amountOf(win, currency)}\u2069` : ''
  return [tr('spins_free_spin'), winTitle(win), amount].filter(Boolean).join(' · ')
}
