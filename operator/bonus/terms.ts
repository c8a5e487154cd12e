import { limitsOf, whole } from '../wallet/channels'

/** The bonus for a first deposit: percentages, and the deposit in US dollars from which each one counts. */
export const FIRST_DEPOSIT = [
  [50, 2],
  [80, 20],
  [120, 100],
] as const

/** The same tiers in round amounts of a currency. Where two tiers meet, the higher percentage counts. */
export function firstDepositIn(currency: string) {
  const least = FIRST_DEPOSIT.map(([, dollars]) => Number(whole(dollars, currency)))
  const most = Number(limitsOf(currency).max)
  const tiers = FIRST_DEPOSIT.map(([ratio], i) => ({ ratio, min: least[i]!, max: least[i + 1] ?? most }))
  return { tiers, least: least[0]!, limit: (most * tiers.at(-1)!.ratio) / 100 }
}

/** How many times a bonus has to be bet before it can be withdrawn. */
export const TURNOVER = 10

/** The ids of bonuses that players can choose for a deposit. */
export const [FIRST_DEPOSIT_TASK, LOSS_RESCUE_TASK] = [300, 311]

export enum Kind {
  vip = 1,
  cashback = 7,
  deposit,
  firstDeposit,
  download,
  rescue,
  wheel,
  phone = 92,
  email,
  code,
  rain,
  message = 97,
  platform,
}
