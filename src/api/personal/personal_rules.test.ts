/*
 * Checks the rules behind the personal pages: payouts and texts of bets, stars on played games,
 * privacy switches and session types. Records are built in memory and handed straight to the
 * functions, so no server takes part. Most checks stand alone, but the star test changes one
 * profile step by step, and each expectation there depends on the calls before it.
 */
import { expect, test } from 'vitest'
import { PrivacyEntity, SessionsRecords } from './account_entities'
import { copyText, detailValues, payoutOf, readBet } from './bet_details'
import { BetsRecords } from './bets_entity'
import { PersonalCenterEntity } from './personal_center_entity'
import { starFavourites, toggleStar } from './played_games'
import { isChanged, switchesToSend, toggled } from './privacy_switches'
import { sessionTypeOf } from './session_type'

// In the two rows with a minus sign the payout is `totalWinLoss` as written, so "-0.00" keeps its
// sign and zeros. The other two rows pay `waterReward`.
test.each([
  [{ totalWinLoss: '-5', betMoney: '5', waterReward: '0' }, '-5'],
  [{ totalWinLoss: '-0.00', betMoney: '5' }, '-0.00'],
  [{ totalWinLoss: '0', betMoney: '5', waterReward: '5' }, '5'],
  [{ totalWinLoss: '12.5', betMoney: '5', waterReward: '17.5' }, '17.5'],
])('a bet of %o pays %s', (bet, payout) => {
  expect(payoutOf(new BetsRecords(bet))).toBe(payout)
})

test('a bet on the game of the operator shows what was chosen and drawn', () => {
  // `betInfo` and `betResult` are JSON texts inside the record, so both are serialised here.
  const details = (info: object, drawn: unknown) =>
    detailValues(
      new BetsRecords({ betInfo: JSON.stringify(info), betResult: JSON.stringify({ numberId: drawn }) }),
    )
  const bet = { index: 2, poolId: 12, betCoins: '100', currency: 'PHP' }
  expect(details(bet, 5)).toEqual(['KX Go 3 Min', '₱100.00', 'R', '5 GREEN,VIOLET BIG'])
  // The same fields may arrive as texts, and a drawn "0" must still count as a result.
  expect(details({ ...bet, index: '4', poolId: '3' }, '0')).toEqual([
    'KX Go 10 Min',
    '₱100.00',
    '3',
    '0 RED,VIOLET SMALL',
  ])
  // Text that is not JSON gives an empty list instead of an error.
  expect(detailValues(new BetsRecords({ betInfo: 'odd' }))).toEqual([])
})

test('a copied bet is read as it was written, and a number alone too', () => {
  const copied = copyText(new BetsRecords({ gameType: 2, orderNo: '123' }))
  expect(copied).toBe('sport:123')
  // Capitals, surrounding space and full-width digits are tolerated. Without a known type in
  // front, the bet counts as casino.
  expect([copied, ' Casino:１２３\n', '123', 'bet 123'].map(readBet)).toEqual(
    ['sport', 'casino', 'casino', 'casino'].map((type) => ({ type, orderNo: '123' })),
  )
})

const game = (gameId: number) => ({ gameId })
const games = (favourites: number[], most: number[]) =>
  PersonalCenterEntity.fromJson({ favourites: favourites.map(game), mostPlayedGames: most.map(game) })
const stars = ({ favourites, mostPlayedGames }: PersonalCenterEntity) => [
  favourites!.map(({ gameId }) => gameId),
  mostPlayedGames!.filter(({ isCollect }) => isCollect).map(({ gameId }) => gameId),
]

test('a star changes in both lists, and is undone when the server refuses', () => {
  // Game 2 is in both lists and game 9 only among the most played, so `starFavourites` marks just
  // game 2.
  const own = games([1, 2, 3], [2, 9])
  starFavourites(own)
  expect(stars(own)).toEqual([[1, 2, 3], [2]])

  const back = toggleStar(own, own.favourites![1]!)
  // Undoing must put game 2 back at index 1, not at the end.
  expect(stars(own)).toEqual([[1, 3], []])
  back()
  expect(stars(own)).toEqual([[1, 2, 3], [2]])

  // Marks a fourth game as a favourite. The profile has room for three, so this game isn't added to them.
  const full = toggleStar(own, own.mostPlayedGames![1]!)
  expect(stars(own)).toEqual([
    [1, 2, 3],
    [2, 9],
  ])
  full()
  expect(stars(own)).toEqual([[1, 2, 3], [2]])
})

test('a switch that the server has not returned is off, and is not sent with the others', () => {
  const saved = new PrivacyEntity({ hideStatus: 1, hideStatistics: 0 })
  const edited = PrivacyEntity.fromJson({ ...saved.toJson(), hideStatus: toggled(saved.hideStatus) })
  const card = ['hideStatus', 'hideStatistics', 'hideGames'] as const
  // `rainStatus` is unset in both records, so it counts as unchanged.
  expect([isChanged(edited, saved, card), isChanged(edited, saved, ['rainStatus'])]).toEqual([true, false])
  expect(switchesToSend(edited, card)).toEqual({ hideStatus: 0, hideStatistics: 0 })
  // 0 means on, so an unknown switch counts as off and toggling it gives 0.
  expect(toggled(null)).toBe(0)
})

test('only another session that still lasts can be ended', () => {
  const typeOf = (loginStatus: number | null, token: string) =>
    sessionTypeOf(new SessionsRecords({ loginStatus, token }), 'mine')
  // The status is checked before the token, so even the own session is removed once its status is
  // not 1.
  expect([typeOf(1, 'mine'), typeOf(1, 'other'), typeOf(0, 'mine'), typeOf(null, 'other')]).toEqual([
    'current',
    'removing',
    'removed',
    'removed',
  ])
})
