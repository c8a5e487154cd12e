import { Decimal } from 'decimal.js'
import { isCrypto, money } from '../money'
import { people } from '../people'
import { allPlayers, type Player } from '../players'
import { push } from '../push'
import { chance, DAY, HOUR, MINUTE, timeText } from '../records'
import { addressOf, banksOf } from './channels'

/** States of an order: 1 to 3, by kind; see the records. */
export interface Deposit {
  orderNumber: string
  time: number
  currency: string
  amount: string
  /** 1 completed, 2 in progress, 3 failed. */
  status: 1 | 2 | 3
  way: string
  /** What the player wrote into the form. */
  form: Record<string, string>
}

export interface Withdrawal {
  orderNumber: string
  time: number
  currency: string
  amount: string
  fee: string
  /** 1 under review, 2 completed, 3 failed. */
  status: 1 | 2 | 3
  way: string
  account: string
  name: string
  hash?: string
  remark?: string
  /** What left the wallet when another currency was paid out. */
  source?: { currency: string; amount: string }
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

let nextOrder = 48_213_907
export const orderNumber = (letter: string, time = Date.now()) =>
  letter + timeText(time).replace(/\D/g, '').slice(2) + nextOrder++

const empty = (): Ledger => ({ deposits: [], withdrawals: [], coins: [], turnover: [], accounts: [] })

/** Everything that has happened in a player's wallets, the newest first. */
export const ledgerOf = (player: Player): Ledger =>
  (player.more.ledger ??= player === allPlayers()[0] ? sample(player) : empty())

/** A month in the life of the first player. */
function sample(player: Player): Ledger {
  const { between, pick, next } = chance(7)
  const now = Date.now()
  const ledger = empty()
  const [bank] = banksOf('PHP')
  let time = now - 3 * HOUR

  for (let i = 0; i < 46; i++, time -= between(4, 26) * HOUR) {
    const currency = pick(['PHP', 'PHP', 'PHP', 'USDT', 'USD'])
    const failed = next() < 0.12
    ledger.deposits.push({
      orderNumber: orderNumber('D', time),
      time,
      currency,
      amount: money(currency === 'PHP' ? pick([300, 500, 1000, 1500, 3000]) : between(2, 20) * 5, currency),
      status: failed ? 3 : 1,
      way: currency === 'PHP' ? pick(['GCash', 'Maya', 'BANK']) : currency === 'USD' ? 'Paypal' : 'TRX',
      form: {},
    })
  }
  time = now - 9 * HOUR
  for (let i = 0; i < 23; i++, time -= between(12, 50) * HOUR) {
    const currency = pick(['PHP', 'PHP', 'USDT', 'BTC'])
    const failed = next() < 0.15
    const coin = isCrypto(currency)
    ledger.withdrawals.push({
      orderNumber: orderNumber('W', time),
      time,
      currency,
      amount: money(
        currency === 'PHP' ? between(5, 60) * 100 : currency === 'BTC' ? 0.0015 : between(20, 90),
        currency,
      ),
      fee: '0',
      status: failed ? 3 : 2,
      way: currency === 'PHP' ? 'BANK' : currency === 'BTC' ? 'BTC' : 'TRX',
      account: coin ? addressOf(player, currency === 'BTC' ? 'BTC' : 'TRX') : '001284417702',
      name: coin ? '' : 'Mara Villanueva',
      hash:
        coin && !failed ? Array.from({ length: 64 }, () => between(0, 15).toString(16)).join('') : undefined,
      remark: failed ? 'The account name does not match' : undefined,
    })
  }
  ledger.accounts.push({
    id: 1,
    tid: 10,
    playerId: player.id,
    currency: 'PHP',
    type: 'BANK',
    typeName: 'Bank transfer',
    account: '001284417702',
    name: 'Mara Villanueva',
    originBank: bank!.name,
  })

  time = now - 40 * MINUTE
  for (let i = 0; i < 38; i++, time -= between(3, 30) * HOUR) {
    const op = pick([TIP_GIVEN, TIP_RECEIVED, TIP_RECEIVED, RAIN_GIVEN, RAIN_RECEIVED, RAIN_RECEIVED])
    const currency = pick(['PHP', 'PHP', 'USDT'])
    const other = pick(people)
    const row: Coins = {
      orderNo: orderNumber('C', time),
      time,
      op,
      currency,
      amount: money(currency === 'PHP' ? between(1, 20) * 25 : between(2, 12) / 4, currency),
      other: other.username,
    }
    if (op === RAIN_GIVEN || op === RAIN_RECEIVED) {
      const isGiven = op === RAIN_GIVEN
      const share = isGiven ? money(new Decimal(row.amount).div(5), currency) : row.amount
      const others = people.filter((one) => one !== other)
      const from = between(0, others.length - 5)
      const receivers = others.slice(from, from + 5)
      if (!isGiven) {
        row.rain = orderNumber('C', time)
        receivers[between(0, 4)] = player
      }
      row.receivers = receivers.map((receiver) => ({ player: receiver, amount: share }))
    }
    ledger.coins.push(row)
  }

  const owed: [currency: string, amount: number, multiple: number, played: number, isDeposit: boolean][] = [
    ['USD', 25, 3, 41.5, false],
    ['PHP', 1000, 1, 1000, true],
    ['PHP', 150, 5, 750, false],
    ['USD', 50, 1, 50, true],
    ['PHP', 3000, 1, 3000, true],
    ['PHP', 200, 8, 420, false],
  ]
  ledger.turnover = owed.map(([currency, amount, multiple, played, isDeposit], i) => ({
    id: 9000 - i,
    time: now - (i + 0.4) * 2.5 * DAY,
    currency,
    amount: String(amount),
    multiple,
    played: String(played),
    isDeposit,
    expired: i === owed.length - 1,
  }))
  return ledger
}

function turnoverState({ amount, multiple, played, expired }: Turnover) {
  const needed = new Decimal(amount).times(multiple)
  const status = needed.lte(played)
    ? 'Done'
    : expired
      ? 'Expired'
      : Number(played)
        ? 'Ongoing'
        : 'Not_Started'
  return { needed, status }
}

export const turnoverRow = (player: Player) => (one: Turnover) => {
  const { needed, status } = turnoverState(one)
  const type = one.isDeposit ? 1 : 2
  return {
    id: one.id,
    tid: 10,
    playerId: player.id,
    currency: one.currency,
    amount: one.amount,
    needPlayAmount: needed.toFixed(),
    playAmount: one.played,
    waterMultiple: String(one.multiple),
    coinsTimeLong: one.time,
    mosaicStatus: status,
    mosaicType: type,
    displayType: type,
  }
}

/** What is still to be bet in a currency. */
export const owedIn = (player: Player, currency: string) =>
  Decimal.sum(
    0,
    ...ledgerOf(player)
      .turnover.filter((one) => one.currency === currency)
      .map((one) => ({ one, ...turnoverState(one) }))
      .filter(({ status }) => status === 'Ongoing' || status === 'Not_Started')
      .map(({ one, needed }) => needed.minus(one.played)),
  )

/** Tells a player of something, on every phone that is logged in. */
export const notify = (player: Player, type: string, data: unknown) =>
  push('notify', { type, data }, (line) => line.player === player.id)
export const balanceChanged = (player: Player) =>
  push('push_balance_coins', null, (line) => line.player === player.id)

/** The back office takes its time. */
export const later = (work: () => void) => void setTimeout(work, 20_000).unref()
