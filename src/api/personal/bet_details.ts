import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { KxSafeParser } from '@/common/parsing/kx_safe_parser'
import { plainText } from '@/common/parsing/plain_text'
import { readJson } from '@/kernel/json'
import type { BetsRecords } from './bets_entity'

/** The house's own game, whose bets show what was chosen and drawn. */
const HOUSE_GAMES = ['kx-varez-web', 'kx-varez-eu-web']
const MODES = ['', 'KX Go 1 Min', 'KX Go 3 Min', 'KX Go 5 Min', 'KX Go 10 Min']
const SELECTIONS = [...'0123456789GVRBS']

/** A loss is told by its sign, also -0.00. */
export const isLoss = ({ totalWinLoss }: BetsRecords) => totalWinLoss?.includes('-') ?? false

export const copyText = ({ gameType, orderNo }: BetsRecords) =>
  `${gameType === 1 ? 'casino' : 'sport'}:${orderNo ?? ''}`

/** The same back, or a number alone, with or without a word before it. */
export function readBet(text: string) {
  const [first = '', second] = plainText(text)
    .trim()
    .split(text.includes(':') ? ':' : ' ')
  const type = text.includes(':') ? first.toLowerCase() : 'casino'
  return { type, orderNo: second ?? first }
}

/** When it was settled, or placed while that is open. */
export const timeOf = ({ settleTimeLong, betTimeLong }: BetsRecords) => settleTimeLong ?? betTimeLong

/** What came back: the loss, the stake of a bet that was a draw, or what a win paid. */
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

/** Mode, money, selection and result of a bet on the house's game; nothing for any other. */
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
