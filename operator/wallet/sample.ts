/*
 * Builds a ledger of made-up history for one player, counted back from the current time. Deposits,
 * withdrawals and coin rows each start at a set time and step backwards, so these lists run from
 * newest to oldest, the same order that results when the wallet code puts new withdrawals and
 * turnovers at the front. The choices are drawn one after another from a single generator with the
 * fixed seed 7, so adding, removing or moving a draw changes the rows after it.
 */
import { Decimal } from 'decimal.js'
import { isCrypto, money } from '../money'
import { bots } from '../bots'
import type { Player } from '../players'
import { seededRandom, DAY, HOUR, MINUTE } from '../records'
import {
  type Coins,
  emptyLedger,
  type Ledger,
  orderNumber,
  RAIN_GIVEN,
  RAIN_RECEIVED,
  TIP_GIVEN,
  TIP_RECEIVED,
} from './entries'
import { addressOf } from './networks'
import { banksOf } from './methods'

/** Sample data for the demo player: deposits, withdrawals, tips, rain and bonuses. */
export function sampleLedger(player: Player): Ledger {
  const { between, pick, next } = seededRandom(7)
  const now = Date.now()
  const ledger = emptyLedger()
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
      method: currency === 'PHP' ? pick(['GCash', 'Maya', 'BANK']) : currency === 'USD' ? 'Paypal' : 'TRX',
      form: {},
    })
  }
  // Starts yesterday, so that none of these counts towards today's limit.
  time = now - 25 * HOUR
  for (let i = 0; i < 23; i++, time -= between(12, 50) * HOUR) {
    const currency = pick(['PHP', 'PHP', 'USDT', 'BTC'])
    const failed = next() < 0.15
    const coin = isCrypto(currency)
    // Status 3 marks a failed withdrawal and 2 a paid one. No row gets 1, the open state, so
    // `settleWithdrawal` would leave them all alone. Only paid crypto rows carry a hash, of 64
    // hexadecimal digits.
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
      method: currency === 'PHP' ? 'BANK' : currency === 'BTC' ? 'BTC' : 'TRX',
      account: coin ? addressOf(player, currency, currency === 'BTC' ? 'BTC' : 'TRX') : '001284417702',
      name: coin ? '' : 'Mara Villanueva',
      hash:
        coin && !failed ? Array.from({ length: 64 }, () => between(0, 15).toString(16)).join('') : undefined,
      remark: failed ? 'The account name does not match' : undefined,
      locked: '0',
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
    const other = pick(bots)
    const row: Coins = {
      orderNo: orderNumber('C', time),
      time,
      op,
      currency,
      amount: money(currency === 'PHP' ? between(1, 20) * 25 : between(2, 12) / 4, currency),
      other: other.username,
    }
    // In a given rain, `amount` is the total that five receivers share: 100 pesos make 20 for
    // each. In a received one, `amount` is already the player's own share, so it is listed
    // unchanged for all five.
    if (op === RAIN_GIVEN || op === RAIN_RECEIVED) {
      const isGiven = op === RAIN_GIVEN
      const share = isGiven ? money(new Decimal(row.amount).div(5), currency) : row.amount
      const others = bots.filter((one) => one !== other)
      // The start leaves room for five receivers, which takes at least five bots besides `other`.
      const from = between(0, others.length - 5)
      const receivers = others.slice(from, from + 5)
      if (!isGiven) {
        row.rain = orderNumber('C', time)
        // The player takes the place of one of the five. `slice` has made a new array, so `bots`
        // keeps its entries.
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
  // The entries lie 2.5 days apart, the first one day back (0.4 × 2.5). Only that one is still
  // open, with 25 × 3 − 41.5 = 33.5 dollars left to bet. The last has expired at 420 of 1600, so
  // no bets in pesos are missing.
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
