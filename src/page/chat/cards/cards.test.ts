/*
 * Checks the texts on the chat cards for bets and jackpots: which amount a bet shows and whether
 * it counts as lost, how a winner's place is written, and which game categories survive unreadable
 * input.
 */
import { expect, test } from 'vitest'
import { setLocale } from '@/translation/message'
import { resultOf } from './bet_result'
import { rankText, tagsOf } from './jackpot_texts'

test.each([
  ['a loss', { totalWinLoss: '-12.5', betMoney: '12.5', waterReward: '0' }, true, '12.50'],
  [
    'a tiny win as a number',
    { totalWinLoss: 5e-8, waterReward: 6e-8, rewardCurrency: 'BTC' },
    false,
    '0.00000006',
  ],
  [
    'a stake that came back',
    { totalWinLoss: '-0.00', betMoney: '1234.567', waterReward: '9' },
    false,
    '1,234.56',
  ],
  ['nothing', null, false, '0.00'],
])('a bet card shows %s', (_, bet, isLost, amount) => {
  expect(resultOf(bet)).toEqual({ isLost, amount })
})

test('places are written as the language does it, and unreadable categories are left out', async () => {
  // 11 takes "th" although its last digit is 1, while 22 takes "nd" like 2.
  expect([1, 2, 3, 4, 11, 22].map((place) => rankText(place, true))).toEqual(
    '1st 2nd 3rd 4th 11th 22nd'.split(' '),
  )
  await setLocale('es', 'MX')
  expect([rankText(2, true), rankText(4, false)]).toEqual(['No.2', 'No.4'])
  const names = ['es', 'en'].map((language) => ({ language, name: `Slots ${language}` }))
  const tags = [{ nameList: names, slug: 'slots' }, { nameList: names.slice(1) }].map((tag) =>
    JSON.stringify(tag),
  )
  // The second tag has only an English name, so it drops out in Spanish, as do the broken JSON and
  // the bare null.
  expect(tagsOf([...tags, '<b>', 'null'])).toEqual([{ title: 'Slots es', slug: 'slots' }])
})
