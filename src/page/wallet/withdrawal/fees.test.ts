/*
 * Checks the fee and limit calculations with tables of decimal strings, comparing results as text
 * so that a lost digit shows. The fee and maximum tables describe a case as Rules, which tariff
 * turns into the nested beans that calculateFee and computeMaxMoney read. The other tables call
 * the smaller functions with plain strings or with just the bean fields they need. The cases share
 * nothing but the silenced logger, so their order doesn't matter.
 */
import { expect, test, vi } from 'vitest'
import {
  CashExchangeLIst,
  CashfeeList,
  ConfigVipRewardVO,
  LevelList,
  WalletConfigFee,
} from '@/api/wallet/withdraw_bean'
import { logger } from '@/kernel/logger'
import {
  brokenLimit,
  calculateFee,
  computeMaxAmount,
  computeMaxMoney,
  freeQuota,
  monthLimitOf,
  type Tariff,
} from './fees'

// orZero logs a warning when a calculation throws, which the cases with an unreadable fee provoke
// on purpose.
vi.spyOn(logger, 'log').mockImplementation(() => {})

interface Rules {
  isCrypto?: boolean
  /** 1: an amount per month is free. Otherwise, a number of withdrawals per day is free. */
  freeType?: number
  quota?: string
  times?: number
  used?: number
  vip?: [fee: string | null, ratio: string | null] | null
  target?: [fee: string, ratio: string]
  network?: string
}
/**
 * Defaults apply only to undefined: leaving out vip gives a fee of 10 plus 5%, while null removes
 * the fee row, so that target takes over.
 */
const tariff = ({ isCrypto = false, freeType = 1, quota = '0', times, used, ...rules }: Rules): Tariff => {
  const { vip = ['10', '5'], target, network } = rules
  const level = new LevelList({
    dayCashTimes: times,
    cashFeeList: vip && [new CashfeeList({ cashFee: vip[0], cashFeeRatio: vip[1] })],
  })
  return {
    isCrypto,
    freeQuota: quota,
    target: target && new CashExchangeLIst({ fee: target[0], feeRatio: target[1] }),
    config: new WalletConfigFee({
      alreadyWithdrawCount: used,
      virtualFee: network,
      configVipRewardVO: new ConfigVipRewardVO({ cashFreeType: freeType, levelList: [level] }),
    }),
  }
}

// With a quota of 500, 501 is charged 5% of 1 plus the fixed 10, so 10.05. For coins the
// percentage applies to the network fee, not to the amount: 1 × 1.1 + 0.5 = 1.6.
test.each<[string, Rules, string, string]>([
  ['free up to the quota', { quota: '500' }, '500', '0'],
  ['the rest of the amount and the fixed fee', { quota: '500' }, '501', '10.05'],
  ['free times left', { freeType: 2, times: 3, used: 2 }, '1000', '0'],
  ['free times used up', { freeType: 2, times: 3, used: 3 }, '1000', '60'],
  ['no fee row: that of the currency paid out', { vip: null, target: ['2', '1'] }, '1000', '12'],
  ['no fee row and no other currency', { vip: null }, '1000', '0'],
  ['a ratio alone', { vip: [null, '2.5'] }, '999999999999999999', '24999999999999999.975'],
  ['an unreadable fee', { vip: ['abc', '5'] }, '1000', '0'],
  ['coins pay the network, too', { isCrypto: true, vip: ['0.5', '10'], network: '1' }, '2', '1.6'],
  ['coins within the quota', { isCrypto: true, quota: '2', network: '1' }, '2', '0'],
  ['coins with free times left', { isCrypto: true, freeType: 2, times: 1, network: '1' }, '2', '0'],
  ['nothing typed yet', {}, '', '0'],
])('fee: %s', (_, rules, amount, fee) => {
  expect(calculateFee(tariff(rules), amount)).toBe(fee)
})

test.each<[string, Rules, string, string, string]>([
  ['fiat in whole units', {}, '1000', '0', '942'],
  ['fiat without a fee keeps the reserve', { quota: '5000' }, '1000.99', '100', '900'],
  ['crypto pays the network', { isCrypto: true, vip: ['0.5', '10'], network: '1' }, '10', '0', '8.4'],
  ['crypto to 8 decimals', { isCrypto: true, quota: '1' }, '0.123456789', '0', '0.12345678'],
  ['18 digits', { isCrypto: true, vip: ['0', '0'] }, '1234567890.12345678', '0', '1234567890.12345678'],
  ['18 digits of fiat', { vip: ['0', '0'] }, '999999999999999999', '1', '999999999999999998'],
  ['a balance that the fee eats up', {}, '9', '0', '0'],
  ['an unreadable fee', { vip: ['abc', '5'] }, '1000', '0', '0'],
])('the most: %s', (_, rules, balance, kept, most) => {
  expect(computeMaxMoney(tariff(rules), balance, kept)).toBe(most)
})

test.each([
  ['5000', '942', '942'],
  ['500', '942', '500'],
  ['750.25', '942', '750'],
  ['', '942', '0'],
  [null, '942', '0'],
])('with a limit of %s, %s becomes %s', (limit, most, amount) => {
  expect(computeMaxAmount(limit, most, 0)).toBe(amount)
})

// Having withdrawn more than the limit, as with 600 of 500, leaves 0 and not −100.
test.each([
  ['200', '500', '300'],
  ['500', '500', '0'],
  ['600', '500', '0'],
  [null, 'x', '0'],
])('%s of %s withdrawn leaves %s without a fee', (alreadyWithdrawAmount, limit, left) => {
  expect(freeQuota(new WalletConfigFee({ alreadyWithdrawAmount }), limit)).toBe(left)
})

test.each([
  [1, '500'],
  [2, '0'],
])('with `cashFreeType` %i, %s a month are free', (cashFreeType, limit) => {
  const levelList = [new LevelList({ monthCashLimit: '500' })]
  const configVipRewardVO = new ConfigVipRewardVO({ cashFreeType, levelList })
  expect(monthLimitOf(new WalletConfigFee({ configVipRewardVO }))).toBe(limit)
})

// Both limits are inclusive. The 19-digit case differs by 1, which a floating-point number can't
// show at that size.
test.each([
  ['10', '10', '50', null],
  ['50', '10', '50', null],
  ['50.00000001', '10', '50', 'max'],
  ['9.99999999', '10', '50', 'min'],
  ['1000000000000000001', '1', '1000000000000000000', 'max'],
  ['0', '', '0', null],
])('%s between %s and %s breaks: %s', (amount, min, max, limit) => {
  expect(brokenLimit(amount, min, max)).toBe(limit)
})
