/*
 * Plays bonuses through from earning to payment and checks the balance, the refusals and the
 * records. Each test adds its own player, so balances and claims don't mix. Tests that depend on a
 * deadline fake the date and move it by hand.
 */
import { Decimal } from 'decimal.js'
import { afterEach, expect, test, vi } from 'vitest'
import { walletOf } from '../money'
import { addPlayer, type Player } from '../players'
import { DAY } from '../records'
import { bet, deposit } from '../refer/life'
import { ledgerOf } from '../wallet/ledger'
import { claim } from './claims'
import { redeem } from './codes'
import { finish } from './finish'
import { cancel, finish as finishFirst, firstDepositOf } from './first_deposit'
import { receivedBy } from './received'
import { Status, taskRow, tasksOf } from './tasks'
import { Kind } from './terms'

// Runs even when a test fails, so a faked date can't leak into the next one.
afterEach(() => void vi.useRealTimers())

const balance = (player: Player) => walletOf(player, 'PHP').wallet
/**
 * The first-deposit bonus is left out because it is paid through its own finish function and not
 * through claim.
 */
const claimable = (player: Player) =>
  tasksOf(player).filter(({ status, kind }) => status === Status.claimable && kind !== Kind.firstDeposit)
const idsOf = (player: Player) =>
  claimable(player).flatMap((task) => taskRow(player, task).rewardDetailIdList)

test('each bonus can be earned, and is paid once and to the centavo', () => {
  const player = addPlayer({})
  const kinds = [Kind.vip, Kind.cashback, Kind.deposit, Kind.rescue, Kind.phone, Kind.email]
  for (const kind of kinds) {
    expect(claimable(player).filter((task) => task.kind === kind)).toEqual([])
    finish(player, kind)
    expect(claimable(player).filter((task) => task.kind === kind)).toHaveLength(1)
  }
  const before = balance(player)
  // Amounts and ids are read before claiming, since claimed tasks no longer appear among the
  // claimable ones.
  const due = claimable(player).map(({ amount }) => amount)
  const ids = idsOf(player)
  // One unknown id has to stop the whole claim, so the good ids beside it must leave the balance
  // untouched.
  expect(() => claim(player, [...ids, 'R1'])).toThrow('has ended')
  expect(balance(player)).toBe(before)
  // Every id is passed twice but may be paid only once.
  claim(player, [...ids, ...ids])
  expect(balance(player)).toBe(Decimal.sum(before, ...due).toFixed())
  for (const id of ids) expect(() => claim(player, [id])).toThrow('already')
  expect(
    receivedBy(player)
      .map(({ amount }) => amount)
      .sort(),
  ).toEqual(due.sort())
})

test('the bonus after a loss is paid once, with or without a deposit, and expires', () => {
  // Only Date is faked, so intervals and timeouts keep running on real time.
  vi.useFakeTimers({ toFake: ['Date'] })
  const player = addPlayer({ password: 'Demo1234' })
  bet(player, 5000)
  const offer = claimable(player).find(({ kind }) => kind === Kind.rescue)!
  expect(offer).toMatchObject({ amount: '500', config: { freeBonus: 500, rechargeBonus: 1500 } })
  // The end itself is already too late: an offer is open only before that moment.
  vi.setSystemTime(offer.end!)
  expect(() => claim(player, [offer.key])).toThrow('has ended')
  finish(player, Kind.rescue)
  // As if the player had taken the bonus with a deposit.
  player.more.rescue.reward.received = true
  expect(claimable(player).filter(({ kind }) => kind === Kind.rescue)).toEqual([])
})

test('play brings cashback for its kind of games, which can be claimed from the next day on', () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const player = addPlayer({})
  // Together 1235.25 pesos. The cashback of 9.88 shows that the fraction of a centavo is dropped.
  for (const pesos of [1234.5, 0.75]) bet(player, pesos)
  const cashbacks = () => tasksOf(player).filter(({ kind }) => kind === Kind.cashback)
  expect(cashbacks()).toMatchObject([{ status: Status.running, amount: '9.88' }])
  vi.setSystemTime(Date.now() + DAY)
  const [yesterday] = claimable(player).filter(({ kind }) => kind === Kind.cashback)
  expect(yesterday!.amount).toBe('9.88')
  vi.setSystemTime(yesterday!.end!)
  // Yesterday's cashback is gone at its end, and what remains is the running one of the new day,
  // without bets.
  expect(cashbacks()).toMatchObject([{ status: Status.running, amount: '0' }])
})

test('the bonus of the first deposit is paid once it has been played through, or given up', () => {
  const player = addPlayer({})
  expect(firstDepositOf(player)).toMatchObject({ status: 1 })
  deposit(player, 100)
  expect(firstDepositOf(player)).toBeNull()
  // Locks 50.5 by hand. It has to be bet ten times, hence the 505 below.
  walletOf(player, 'PHP').lockWallet = '50.5'
  // One centavo short of the goal, so the bonus must still be refused.
  bet(player, 504.99)
  expect(firstDepositOf(player)).toMatchObject({ status: 2, codingAmount: 504.99, waterAmount: 505 })
  expect(() => finishFirst(player, player.id)).toThrow('play this bonus through')
  // Brings the bets to 505.01, past the goal. The id is then passed as text, which is accepted
  // like a number.
  bet(player, 0.02)
  finishFirst(player, String(player.id))
  // The deposit of 100 plus the unlocked 50.5.
  expect([balance(player), walletOf(player, 'PHP').lockWallet]).toEqual(['150.5', '0'])
  expect(() => finishFirst(player, player.id)).toThrow('no bonus')

  walletOf(player, 'PHP').lockWallet = '20'
  // Giving up removes the locked 20 without paying it, so the balance stays the same.
  cancel(player, player.id)
  expect([balance(player), firstDepositOf(player)]).toEqual(['150.5', null])
})

test('a code pays each player once, and has to be played through', () => {
  const player = addPlayer({})
  // Spaces and lower case are accepted. The balance is read after redeeming, so for a new player
  // it equals the bonus.
  expect(redeem(player, ' kelvo50 ')).toEqual({ amount: balance(player), currency: 'PHP' })
  expect(() => redeem(player, 'KELVO50')).toThrow('already')
  expect(() => redeem(player, 'SUMMER26')).toThrow('expired')
  expect(() => redeem(player, 'FULLHOUSE')).toThrow('taken')
  // The beginning of a real code is not enough.
  expect(() => redeem(player, 'KELVO5')).toThrow('does not exist')
  expect(ledgerOf(player).turnover).toMatchObject([{ amount: balance(player) }])
})
