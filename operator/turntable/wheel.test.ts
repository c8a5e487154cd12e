/*
 * Plays rounds of the wheel with new players, from the first spin to the cash-out, and checks the
 * help of friends and the win kept from a guest's visit. The wheel's luck is seeded with the
 * current time, so the tests check totals and limits, or name the segment, rather than expect a
 * certain random prize.
 */
import { Decimal } from 'decimal.js'
import { afterEach, expect, test, vi } from 'vitest'
import { convert, walletOf } from '../money'
import { bots } from '../bots'
import { addPlayer, type Player } from '../players'
import { DAY } from '../records'
import { ledgerOf } from '../wallet/ledger'
import { cashOut, cashOutsOf, rewardOf } from './cash_outs'
import { FIRST, help, isFull, keepFirst, spin, TARGET, taskOf, wheelOf } from './wheel'

// Keeps the fake clock of one test from running on into the next.
afterEach(() => void vi.useRealTimers())

/** Spins until the player has won enough to cash out. */
function fill(player: Player) {
  while (!isFull(wheelOf(player))) {
    // Sets the spins directly, so the round's limit can't stop the loop.
    wheelOf(player).spins = 1
    spin(player)
  }
}

test('wins add up to exactly the target, and then no spin is possible', () => {
  const player = addPlayer({})
  expect(spin(player)).toMatchObject({ amount: FIRST, easyStatus: 0 })
  // Index 1 is the segment without a prize. This is the second of two spins, so the offer of extra
  // spins becomes due.
  expect(spin(player, 1)).toMatchObject({ type: 3, level: 2, easyStatus: 1 })
  expect(() => spin(player)).toThrow('no spin left')
  fill(player)
  const won = wheelOf(player).wins.filter(({ type }) => type === 1)
  // The last win is cut to what is missing. Prizes paid straight into the wallet are in the list
  // too, but don't count towards the target.
  expect(Decimal.sum(...won.map(({ amount }) => amount)).toFixed(2)).toBe(TARGET)
  wheelOf(player).spins = 1
  expect(() => spin(player)).toThrow('no spin left')
})

test('a cash-out is booked once, after a deposit, and the next one waits a day', () => {
  vi.useFakeTimers()
  const player = addPlayer({})
  fill(player)
  const reward = rewardOf(player)
  expect(() => cashOut(player, reward)).toThrow('deposit')
  ledgerOf(player).deposits.push({ status: 1 } as never)
  // The refusal above changed nothing, so the same id still works.
  expect(cashOut(player, reward)).toBe(true)
  expect(() => cashOut(player, reward)).toThrow('already')
  const paid = convert(TARGET, 'USD', 'PHP')
  const fromWheel = Number(walletOf(player, 'USD').wallet) // prizes of one dollar, which are paid at once
  expect([walletOf(player, 'PHP').wallet, cashOutsOf(player).length, fromWheel % 1]).toEqual([paid, 1, 0])

  expect([rewardOf(player), wheelOf(player).amount]).toEqual(['', '0.00'])
  fill(player)
  // The fake clock stands still, so this is exactly the time that `cashOut` has stored. At that
  // very moment the wait is over.
  const open = Date.now() + DAY
  expect(() => cashOut(player, rewardOf(player))).toThrow(String(open))
  vi.setSystemTime(open)
  expect(cashOut(player, rewardOf(player))).toBe(true)
  expect(cashOut(player, 'R77001')).toBe(false)
})

test('a friend brings one spin, and a guest keeps only what he was shown', () => {
  const player = addPlayer({})
  const before = wheelOf(player).spins
  help(bots[0]!, player)
  expect(() => help(bots[0]!, player)).toThrow('already')
  expect(() => help(player, player)).toThrow('yourself')
  expect(wheelOf(player).spins).toBe(before + 1)

  expect(() => keepFirst(player, taskOf(), '100.00')).toThrow('not yours')
  keepFirst(player, taskOf(), FIRST)
  expect(() => keepFirst(player, taskOf(), FIRST)).toThrow('not yours')
  // The friend's spin and the guest's first spin cancel out: 2 + 1 - 1 = 2.
  expect(wheelOf(player)).toMatchObject({ amount: FIRST, times: 1, spins: before })
})
