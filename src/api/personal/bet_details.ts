import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { KxSafeParser } from '@/common/parsing/kx_safe_parser'
import { plainText } from '@/common/parsing/plain_text'
import { readJson } from '@/kernel/json'
import type { BetsRecords } from './bets_entity'

/** The names of the operator's own game. A bet on this game shows what the player chose and what was drawn. */
const HOUSE_GAMES = ['kx-varez-web', 'kx-varez-eu-web']
const MODES = ['', 'KX Go 1 Min', 'KX Go 3 Min', 'KX Go 5 Min', 'KX Go 10 Min']
const SELECTIONS = [...'0123456789GVRBS']

/** A loss has a minus sign, even if the amount is "-0.00". */
export const isLoss = ({ totalWinLoss }: BetsRecords) => totalWinLoss?.includes('-') ?? false

export const copyText = ({ gameType, orderNo }: BetsRecords) =>
  `${gameType === 1 ? 'casino' : 'sport'}:${orderNo ?? ''}`

/**
 * Reads the type and number of a bet from "sport:123", "casino 123" or "123". Without a colon, the type is always
 * "casino".
 */
export function readBet(text: string) {
  const [first = '', second] = plainText(text)
    .trim()
    .split(text.includes(':') ? ':' : ' ')
  const type = text.includes(':') ? first.toLowerCase() : 'casino'
  return { type, orderNo: second ?? first }
}

/** The time when the bet was settled, or when it was placed if it isn't settled yet. */
export const timeOf = ({ settleTimeLong, betTimeLong }: BetsRecords) => settleTimeLong ?? betTimeLong

/**
 * The amount that is shown as a bet's result. After a loss: the lost amount. After a draw: the stake. After a win:
 * the payout.
 */
export function payoutOf(bet: BetsRecords): string {
  if (isLoss(bet)) return bet.totalWinLoss!
  const result = Number(bet.totalWinLoss ?? 0)
  if (result === 0) return bet.betMoney ?? '0.00'
  return (result > 0 && bet.waterReward) || '0.00'
}

export const showDetail = ({ slug }: BetsRecords) => HOUSE_GAMES.includes(slug ?? '')

function coloursOf(drawn: number) {
  const colour = drawn % 2 ? 'GREEN' : 'RED'
  return drawn % 5 ? colour : `${colour},VIOLET`
}

function read(json: string | null): Record<string, unknown> | null {
  try {
    const value = json && readJson(json)
    return value && typeof value === 'object' ? (value as Record<string, unknown>) : null
  } catch {
    return null
  }
}

/** The mode, stake, selection and result of a bet on the operator's own game; empty for other games. */
export function detailValues({ betInfo, betResult }: BetsRecords): string[] {
  const info = read(betInfo)
  if (!info) return []
  const result = read(betResult)
  const drawn = KxSafeParser.parseInt(result?.numberId)
  return [
    MODES[KxSafeParser.parseInt(info.index)] ?? '',
    WalletCurrency.amountByType(String(info.betCoins ?? ''), String(info.currency ?? ''), {
      isFormatNumber: true,
    }),
    SELECTIONS[KxSafeParser.parseInt(info.poolId)] ?? '',
    result ? `${drawn} ${coloursOf(drawn)} ${drawn < 5 ? 'SMALL' : 'BIG'}` : '',
  ]
}
