import { type Amount, DecimalText } from '@/common/amounts/decimal_text'
import { KxFormatUtil } from '@/common/amounts/kx_format_util'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { NumUtil } from '@/common/amounts/num_util'
import type { BonusCashbackDetail } from './bonus_beans'

/** The table has at least this many rows. If there is less data, empty rows are added. */
const ROWS = 7
const NOTHING = '-'

const shown = (amount: Amount | null, currency: string | null) =>
  DecimalText.tolerant(amount ?? 0).isZero
    ? NOTHING
    : KxMoneyTip.currency(currency ?? '') + KxFormatUtil.formatAmount(2, amount!)

/** The rows (kind of games, bets, rate, cashback) and the total of a day's cashback table. */
export function cashbackTable(details: readonly BonusCashbackDetail[]) {
  const rows = details.map(({ gameTypeName, turnover, ratio, cashBack, currency }) => [
    gameTypeName ?? '',
    shown(turnover, currency),
    ratio === null ? '' : `${ratio}%`,
    shown(cashBack, currency),
  ])
  if (!rows.length) return { rows, totalText: '' }
  while (rows.length < ROWS) rows.push(['', '', '', ''])
  const total = details.reduce(
    (sum, { cashBack }) => NumUtil.addDecStr(sum, String(DecimalText.tolerant(cashBack ?? 0))).toFixed(),
    '0',
  )
  return { rows, totalText: shown(total, details[0]!.currency) }
}
