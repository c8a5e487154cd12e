/*
 * Tests when the games of the first-deposit bonus appear and disappear in the lobby. A real wallet
 * controller is driven by hand, while the request for the games is replaced by a promise that the
 * test resolves itself. Each step changes one piece of state, lets the watchers run, and compares
 * the list that results.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { GameListBean, HomeGameBean } from '@/api/lobby/home_game_bean'
import { startController } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { WalletController } from '@/page/wallet/wallet_controller'
import { LockedGames } from './locked_games'

const wallet = locator.put('WalletController', () => new WalletController())
/**
 * Meets the conditions for an offer: a game type among 2, 3 and 4, at least one game, and a
 * currency that matches once the wallet's code is in upper case.
 */
const rewardConfig = JSON.stringify({
  gameType: 4,
  gameIds: [5],
  rewardCurrency: 'PHP',
  firstChargeRebateConfigList: [{ bonusRatio: 50 }],
})
let games: LockedGames
let answer: (games: GameListBean) => void
/**
 * Watchers run after the change, not during it, so the list is read one tick later.
 */
const settled = async (change: () => void) => {
  change()
  await nextTick()
  return games.state.lockedGameList
}
const choose = (currency: string) => settled(() => (wallet.state.selectedCurrency = currency))

beforeEach(async () => {
  vi.spyOn(BonusRepository, 'getTaskGameByGameIds').mockReturnValue(new Promise((done) => (answer = done)))
  // The wallet is shared by the tests. Ids left from an earlier one would look like a bonus being
  // reloaded, and the check would return early.
  wallet.firstDeposit.clearLockGameIds()
  // A change from an empty currency doesn't count as the player's choice, so the first `choose` in
  // a test is treated as the wallet loading.
  wallet.state.selectedCurrency = ''
  games = new LockedGames()
  startController(games)
})
/** The bonus has loaded. */
const bonusComes = () =>
  settled(() => {
    wallet.firstDeposit.state.firstDepositTask = { detailList: [{ rewardConfig }] }
    wallet.firstDeposit.checkDepositData()
  })

test('the games of a bonus that loads late appear once their place is off the screen', async () => {
  games.isPlaceSeen = true
  expect([await bonusComes(), await choose('php')]).toEqual([[], []])
  // Room is kept for them while they load.
  expect(await settled(() => (games.isPlaceSeen = false))).toBeNull()
  answer(new GameListBean({ records: [new HomeGameBean({ baseId: 5 })] }))
  await vi.waitFor(() => expect(games.state.lockedGameList).toHaveLength(1))

  // The balance has changed, so the wallet reloads the bonus.
  expect(await settled(() => wallet.firstDeposit.stopFirstDepositAnimation())).toHaveLength(1)
  // The task is gone but the wallet still holds the ids of its games, which is why the list above
  // kept its entry.
  expect(wallet.firstDeposit.state.firstDepositTask).toEqual({})
  expect(await bonusComes()).toHaveLength(1)
})

test('the games follow at once when the player chooses another currency', async () => {
  await choose('usd')
  await bonusComes()
  games.isPlaceSeen = true
  // Both changes replace a currency that was already set, so they apply although the place is on
  // the screen: `null` while the games load, then empty for a currency without the bonus.
  expect([await choose('php'), await choose('usd')]).toEqual([null, []])
})
