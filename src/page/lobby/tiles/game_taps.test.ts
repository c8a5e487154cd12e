/*
 * Covers the hearts of favourite games and the list of recently played games against the test
 * operator. Each test starts with a fresh login and the favourites loaded from the server, so
 * `favouriteGameIdsList[0]` is a game that can be unliked. `sent` collects the requests, whose
 * bodies show what each tap asked for.
 */
import { beforeEach, expect, test } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import {
  favouriteGameIdsList,
  getFavoutitesGameIds,
  isFavouriteGame,
  setFavourite,
} from '@/api/lobby/favourite_game_ids'
import { HomeGameBean } from '@/api/lobby/home_game_bean'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { GamesCacheModel } from './games_cache_model'

const sent = useOperator()
const game = (baseId: number) => new HomeGameBean({ baseId, isRecommend: true })

class Home extends Controller {
  recentGameList: HomeGameBean[] = []
}
const home = locator.put('HomeController', () => new Home() as never) as unknown as Home

beforeEach(async () => {
  const answer = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(answer.data.data)
  await getFavoutitesGameIds()
  // Forgets the requests of the setup, so that the tests can compare the whole list with their
  // own.
  sent.length = 0
})

test('the heart follows the server, and two quick taps are one', async () => {
  const liked = game(Number(favouriteGameIdsList[0]))
  // The second call repeats a change that is still under way, so it gives `undefined` and sends
  // nothing.
  expect(await Promise.all([setFavourite(liked, false), setFavourite(liked, false)])).toEqual([
    true,
    undefined,
  ])
  expect(sent.map(({ body }) => JSON.parse(body))).toEqual([
    { gameId: liked.baseId, playerId: session.user.id, status: 0 },
  ])
  expect(favouriteGameIdsList).not.toContain(liked.baseId)
  await setFavourite(liked, true)
  expect(favouriteGameIdsList).toContain(liked.baseId)
})

test('a heart changes at once, and changes back if the server refuses; the last tap counts', async () => {
  const liked = game(Number(favouriteGameIdsList[0]))
  const change = setFavourite(liked, false)
  expect(isFavouriteGame(liked)).toBe(false)
  // Unlike a repeated tap, an opposite one is sent too. The answer to the first tap must not undo
  // it.
  void setFavourite(liked, true)
  expect(isFavouriteGame(liked)).toBe(true)
  await change
  expect(isFavouriteGame(liked)).toBe(true)
  expect(sent.map(({ body }) => JSON.parse(body).status)).toEqual([0, 1])

  // The server refuses the key -5, so the heart is set at first and taken back when the request
  // fails.
  const refused = setFavourite(game(-5), true)
  expect(isFavouriteGame(game(-5))).toBe(true)
  await expect(refused).rejects.toThrow()
  expect(isFavouriteGame(game(-5))).toBe(false)
})

test('the phone stores the last 18 games; a repeated one moves up only among the recent games', async () => {
  const stored = async () => (await GamesCacheModel.getGameBeanHistoryData()).map(({ baseId }) => baseId)
  // An entry that can't be read as a game must not keep new games from being stored.
  await KxSharedPrefsUtil.setStringList('game_bean_history', ['no game'])
  for (let id = 1; id <= 20; id++) await GamesCacheModel.setGameBeanHistoryData(game(id))
  // The keys run from 20 down to 3, because games 1 and 2 no longer fit.
  const last18 = Array.from({ length: 18 }, (_, i) => 20 - i)
  expect(await stored()).toEqual(last18)

  // Game 7 is stored already, so the stored order stays. In the recent games it moves to the front
  // without a duplicate, which keeps their number at 20.
  await GamesCacheModel.setGameBeanHistoryData(game(7))
  expect(await stored()).toEqual(last18)
  expect(home.recentGameList.slice(0, 3).map(({ baseId }) => baseId)).toEqual([7, 20, 19])
  expect(home.recentGameList).toHaveLength(20)
  expect(home.recentGameList[0]!.isRecommend).toBe(false)
})
