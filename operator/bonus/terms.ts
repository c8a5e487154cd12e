/** What is added to a first deposit, in percent, and to which amounts. */
export const FIRST_DEPOSIT = [
  [50, 100, 999],
  [80, 1_000, 4_999],
  [120, 5_000, 50_000],
] as const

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
