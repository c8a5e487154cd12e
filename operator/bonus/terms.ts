import { limitsOf, whole } from '../wallet/channels'

/** What is added to a first deposit: percentages, each from so many US dollars on. */
export const FIRST_DEPOSIT = [
  [50, 2],
  [80, 20],
  [120, 100],
] as const

/** The same in round amounts of a currency, up to the largest deposit. Where two tiers meet, the higher one counts. */
export function firstDepositIn(currency: string) {
  const least = FIRST_DEPOSIT.map(([, dollars]) => Number(whole(dollars, currency)))
  const most = Number(limitsOf(currency).max)
  const tiers = FIRST_DEPOSIT.map(([ratio], i) => ({ ratio, min: least[i]!, max: least[i + 1] ?? most }))
  return { tiers, least: least[0]!, limit: (most * tiers.at(-1)!.ratio) / 100 }
}

/** How often a bonus must be played through. */
export const TURNOVER = 10

/** The tasks that a deposit can count for. */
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
