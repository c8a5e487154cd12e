/*
 * Plays deposits through from the request to the credited wallet, calling the wallet functions
 * directly with a made-up `Call` and comparing balances, locked bonuses and ledgers. The tests
 * settle deposits themselves by calling `settleDeposit`. Players are added afresh in each test,
 * but `settings` and the ledgers searched for used tracking numbers are shared by the whole
 * module.
 */
import { Decimal } from 'decimal.js'
import { expect, test } from 'vitest'
import { settings } from '../areas/cashier_settings'
import type { Call } from '../core'
import { COUNTRIES } from '../countries'
import { allCurrencies, isCrypto, walletOf } from '../money'
import { addPlayer, type Player } from '../players'
import { cardList, chooseForCoins, giveBonus } from './bonus_cards'
import { channelById, cryptoMethods, extraOf, fiatMethods, limitsOf } from './channels'
import { receiveCoins, recharge, settleDeposit } from './deposits'
import type { Deposit } from './entries'
import { formOf } from './forms'
import { ledgerOf } from './ledger'
import { isAddress } from './networks'

settings.review = null
const ask = (player: Player, body: object) =>
  ({ player, body, headers: { host: 'kelvo.test' } }) as unknown as Call
const balance = (player: Player, currency: string) => walletOf(player, currency).wallet

const FORM = { name: 'Mara Santos', mobile: '9171234567', accountNo: '001284417702' }

test.each(allCurrencies.filter((currency) => !isCrypto(currency)))(
  'each channel of %s books a deposit once, and credits it once with what it promises',
  (currency) => {
    // Euros and pounds are refused by `checkIdentity` unless the payer has been checked.
    const player = addPlayer({ more: { payerChecked: true } })
    const methods = fiatMethods(currency)
    expect(methods).not.toEqual([])
    // A running total, because one player goes through all channels of the currency and his wallet
    // keeps growing.
    let credited = new Decimal(0)
    // Groups of type '2' are live support, for which `recharge` takes no order.
    for (const { id, isOnline, rechargeList } of methods.flatMap(({ type, list }) =>
      type === '2' ? [] : list,
    )) {
      // Takes the largest listed amount and undoes the short form: '50K' becomes '50000' and '5M'
      // becomes '5000000'. Being the last in the list, it earns the highest extra where the
      // channel gives one.
      const amount = rechargeList.split(',').at(-1)!.replace('K', '000').replace('M', '000000')
      const [bank] = formOf(channelById(id))?.rechargeBankVOS ?? []
      const transfer = { utr: `UTR${currency}${id}`, realityName: 'Mara Santos' }
      // Bank fields come after `FORM` so that they win over it. Reported transfers also need a
      // tracking number, which holds the currency and channel id because it must be unique among
      // all players.
      const body = { payConfigId: id, currency, amount, ...FORM, ...bank, ...(isOnline ? {} : transfer) }
      const answer = recharge(ask(player, body))
      // The repeat comes within 15 seconds while the first order is open, so it gets the same
      // answer and books nothing new.
      expect(recharge(ask(player, body))).toEqual(answer)

      const [deposit] = ledgerOf(player).deposits
      // The second round must change nothing, as the deposit is no longer in progress.
      for (let i = 0; i < 2; i++) settleDeposit(player, deposit!, true)
      credited = credited.plus(amount).plus(extraOf(channelById(id), amount))
      expect(balance(player, currency)).toBe(credited.toFixed())
      // Once settled, the order no longer counts as a repeat, so the request is treated as new and
      // fails on its tracking number.
      if (!isOnline) expect(() => recharge(ask(player, body))).toThrow('has been used already')
    }
  },
)

// Each case spoils one part of a valid order for 300 pesos. Channel ids are 1000 + 20 × the
// currency's place + the channel's place, so 1220 is the first channel of the currency at index
// 11, the euro. Reordering currencies or methods shifts these ids.
test.each<[refusal: RegExp, order: object]>([
  [/between 100 and 100000 PHP/, { amount: 99 }],
  [/between/, { amount: 100_001 }],
  [/valid amount/, { amount: '1e3' }],
  [/another currency/, { currency: 'USD' }],
  [/accountNo is missing/, { payConfigId: 1003, bankName: 'BPI', name: 'Mara', accountNo: ' ' }],
  [/listed amounts/, { payConfigId: 1006, amount: 301 }],
  [/bonus has ended/, { taskPushId: '12' }],
  [/KYC/, { payConfigId: 1220, currency: 'EUR', amount: 50 }],
])('refuses a deposit: %s', (refusal, order) => {
  const player = addPlayer({})
  expect(() => recharge(ask(player, { payConfigId: 1000, currency: 'PHP', amount: 300, ...order }))).toThrow(
    refusal,
  )
  expect(ledgerOf(player).deposits).toEqual([])
})

test('coins arrive at an address of their own network, with the bonus that was chosen for them', () => {
  const player = addPlayer({})
  const found = new Set<string>()
  for (const currency of allCurrencies.filter(isCrypto))
    for (const { network, list, rechargeMin } of cryptoMethods(currency)) {
      const order = { payConfigId: list[0]!.id, currency, rechargeType: 1, network }
      const { payUrl } = recharge(ask(player, order)) as { payUrl: string }
      expect(isAddress(network, payUrl)).toBe(true)
      found.add(payUrl)

      const before = new Decimal(balance(player, currency))
      // One percent below the minimum, so it is booked as failed, and settling it credits nothing.
      // Only `enough` reaches the wallet.
      const few = receiveCoins(payUrl, new Decimal(rechargeMin).times('0.99').toDecimalPlaces(8).toFixed())
      const enough = receiveCoins(payUrl, rechargeMin)
      for (const deposit of [few, enough]) settleDeposit(player, deposit, true)
      expect(balance(player, currency)).toBe(before.plus(rechargeMin).toFixed())
    }
  // Six different addresses across all coins and networks; a new network changes this number.
  expect(found.size).toBe(6)

  // The bonus is ten percent, and has to be bet five times.
  const card = cardList(ask(player, {})).detailList.find(({ taskType }) => taskType === 8)!
  chooseForCoins(ask(player, { taskPushId: String(card.taskPushId), withoutBonus: false }))
  const [address] = found
  settleDeposit(player, receiveCoins(address!, '100'), true)
  // The balance also holds what the loop has credited to this wallet, the minimum once for each
  // network of the coin.
  expect(balance(player, 'USDT')).toBe('125')
  expect(ledgerOf(player).turnover).toMatchObject([{ currency: 'USDT', amount: '10', multiple: 5 }])
})

test('the first deposit brings a locked bonus, and later ones do not', () => {
  const player = addPlayer({})
  const card = cardList(ask(player, {})).detailList.find(({ taskType }) => taskType === 9)!
  const order = { payConfigId: 1000, currency: 'PHP', taskPushId: card.taskPushId }
  for (const amount of [1000, 1500]) recharge(ask(player, { ...order, amount }))
  // The ledger holds the newest deposit first. Reversed, the 1000 pesos are settled before the
  // 1500, and the bonus is 80 percent of 1000.
  for (const deposit of ledgerOf(player).deposits.toReversed()) settleDeposit(player, deposit, true)
  expect(walletOf(player, 'PHP').lockWallet).toBe('800')
  expect(() => recharge(ask(player, { ...order, amount: 2000 }))).toThrow('This bonus has ended')
})

test('in each currency, the smallest and the largest first deposit bring a bonus', () => {
  for (const { currency } of COUNTRIES) {
    const { min, max } = limitsOf(currency)
    // A new player for each amount, since only a first deposit earns this bonus. `giveBonus` is
    // called directly, without booking an order. The smallest amount earns 50 percent, the largest
    // 120.
    const earned = [min, max].map((amount) => {
      const player = addPlayer({ areaCurrency: currency })
      const { detailList } = cardList(ask(player, {}))
      const { taskPushId: card } = detailList.find(({ taskType }) => taskType === 9)!
      giveBonus(player, { card, currency, amount, time: Date.now() } as Deposit)
      return Number(walletOf(player, currency).lockWallet)
    })
    expect(earned, currency).toEqual([Number(min) * 0.5, Number(max) * 1.2])
  }
})

test('the tiers of a bonus begin at whole amounts in the currency of the deposit, as in the app', () => {
  // 750 baht are 1325.58 pesos.
  const earned = [1324, 1325].map((amount) => {
    const player = addPlayer({ areaCurrency: 'THB' })
    const card = cardList(ask(player, {})).detailList.find(({ taskType }) => taskType === 9)!
    recharge(ask(player, { payConfigId: 1000, currency: 'PHP', taskPushId: card.taskPushId, amount }))
    settleDeposit(player, ledgerOf(player).deposits[0]!, true)
    return walletOf(player, 'PHP').lockWallet
  })
  // The tier starts at 1325, the whole part of 1325.58. So 1324 earns 50 percent, which is 662,
  // and 1325 earns 80 percent, which is 1060.
  expect(earned).toEqual(['662', '1060'])
})

test('a transfer can still be reported when its channel has closed', () => {
  const player = addPlayer({})
  // Looked up before closing the currency, because `fiatMethods` lists open channels only.
  const { id } = fiatMethods('PHP')
    .flatMap(({ list }) => list)
    .find(({ isOnline }) => !isOnline)!
  // Bonus 12 has ended, as the refusals above show, but a reported transfer is booked all the
  // same.
  const report = { utr: 'UTR-late', realityName: 'Mara Santos', taskPushId: 12 }
  settings.closed = ['PHP']
  recharge(ask(player, { payConfigId: id, currency: 'PHP', amount: 2000, ...report }))
  settings.closed = []
  expect(ledgerOf(player).deposits).toMatchObject([{ amount: '2000' }])
})
