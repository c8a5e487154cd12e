import type { Player } from '../players'
import { timeText } from '../records'

interface Order {
  orderNumber: string
  time: number
  currency: string
  amount: string
  /** The request that made it, word for word. */
  request?: string
}

export interface Deposit extends Order {
  /** 1 completed, 2 in progress, 3 failed. */
  status: 1 | 2 | 3
  way: string
  /** What the player wrote into the form. */
  form: Record<string, string>
  /** What the channel adds to it. */
  extra?: string
  /** The bonus card that it was made with. */
  card?: number
  /** When it has to be paid. */
  until?: number
  /** What was in the wallet afterwards. */
  balance?: string
}

export interface Withdrawal extends Order {
  fee: string
  /** 1 under review, 2 completed, 3 failed. */
  status: 1 | 2 | 3
  way: string
  account: string
  name: string
  bankName?: string
  hash?: string
  remark?: string
  /** What left another wallet for it, and what that became. */
  source?: { currency: string; amount: string; became: string }
  /** The locked bonus that it has cancelled. */
  locked: string
}

/** Kinds of coin movements, as rows carry them and as the filter of their list asks for them. */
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
  /** Whom it went to or came from. */
  other: string
  /** Of a rain: who caught it. */
  receivers?: { player: Player; amount: string }[]
  /** Of a rain received: the rain. */
  rain?: string
}

/** What must be bet before money can be withdrawn. */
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
  /** Saved withdrawal accounts, the newest first. */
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

/** The order that the same request has made just now: a phone whose answer got lost may ask again. */
export const madeBy = <T extends { request?: string; time: number }>(orders: T[], request: string) =>
  orders.find((one) => one.request === request && Date.now() - one.time < REPEATED_WITHIN)
