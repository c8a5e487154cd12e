import type { Player } from '../players'
import { timeText } from '../records'

interface Order {
  orderNumber: string
  time: number
  currency: string
  amount: string
  /** The request that made the order, as JSON, to recognise a repeated one. */
  request?: string
}

export interface Deposit extends Order {
  /** 1 completed, 2 in progress, 3 failed. */
  status: 1 | 2 | 3
  method: string
  /** The fields that the player has filled in. */
  form: Record<string, string>
  /** The extra that the payment method adds. */
  extra?: string
  /** The id of the bonus that the player has chosen. */
  card?: number
  /** Until when it has to be paid. */
  until?: number
  /** The balance of the wallet after the deposit. */
  balance?: string
}

export interface Withdrawal extends Order {
  fee: string
  /** 1 under review, 2 completed, 3 failed. */
  status: 1 | 2 | 3
  method: string
  account: string
  name: string
  bankName?: string
  hash?: string
  remark?: string
  /** If another currency was exchanged for the withdrawal: the amount taken, and what it became. */
  source?: { currency: string; amount: string; became: string }
  /** The locked bonus that the withdrawal has cancelled. */
  locked: string
}

/** Kinds of `Coins` entries. `FILTERS` maps the codes of the list's filter to them. */
export const TIP_GIVEN = 20070
export const TIP_RECEIVED = 20072
export const RAIN_GIVEN = 20074
export const RAIN_RECEIVED = 20076
export const FILTERS: Record<number, number> = {
  10035: TIP_GIVEN,
  10036: TIP_RECEIVED,
  10037: RAIN_GIVEN,
  10038: RAIN_RECEIVED,
}

export interface Coins {
  orderNo: string
  time: number
  op: number
  currency: string
  amount: string
  request?: string
  /** The username of the other player. */
  other: string
  /** For rain: the players who got a part. */
  receivers?: { player: Player; amount: string }[]
  /** For a part of a rain: the number of the whole rain. */
  rain?: string
}

/** A deposit or bonus that the player has to bet `multiple` times before he can withdraw money. */
export interface Turnover {
  id: number
  time: number
  currency: string
  amount: string
  multiple: number
  played: string
  isDeposit: boolean
  expired?: boolean
}

export interface Ledger {
  deposits: Deposit[]
  withdrawals: Withdrawal[]
  coins: Coins[]
  turnover: Turnover[]
  /** Saved accounts for withdrawals, the last used one first. */
  accounts: Record<string, unknown>[]
}

export const emptyLedger = (): Ledger => ({
  deposits: [],
  withdrawals: [],
  coins: [],
  turnover: [],
  accounts: [],
})

let nextOrder = 48_213_907
export const orderNumber = (letter: string, time = Date.now()) =>
  letter + timeText(time).replace(/\D/g, '').slice(2) + nextOrder++

const REPEATED_WITHIN = 15_000

/** Finds the order that an equal request has made just before. Phones repeat a request if they missed the answer. */
export const findRepeated = <T extends { request?: string; time: number }>(orders: T[], request: string) =>
  orders.find((one) => one.request === request && Date.now() - one.time < REPEATED_WITHIN)
