/*
 * Checks the home page's server calls against a test operator: for each case it compares the
 * address and the exact body text of the latest request, and then part of the parsed answer. The
 * demo player logs in once beforehand, because the cases share one session. Two more tests follow
 * a notice and the favourites through their states, which changes what the operator and the
 * session hold. The favourites test ends by replacing the session's user, so a test placed after
 * it wouldn't have the demo player.
 */
import { beforeAll, expect, test } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { GameRepository } from '@/api/game/game_repository'
import { SportRepository } from '@/api/game/sport_repository'
import {
  favouriteGameIdsList,
  getFavoutitesGameIds,
  isFavouriteGame,
  setFavourite,
} from '@/api/lobby/favourite_game_ids'
import { FavouriteRepository } from '@/api/lobby/favourite_repository'
import { NotificationRepository } from '@/api/notification/notification_repository'
import { useOperator } from '@/network/test_operator'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { HomeRepository } from './home_repository'

/**
 * The requests that reached the operator, in order, so `sent.at(-1)` is the one made last.
 */
const sent = useOperator()
const home = new HomeRepository()
const lists = new FavouriteRepository()
const notifications = new NotificationRepository()

/**
 * Replaces the session's user with the one the server returns. `getPlayerGameStatus` below needs
 * its id.
 */
const login = async () => {
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
}
beforeAll(login)

/**
 * `toMatchObject` compares the length of arrays too, so `games(20)` demands exactly 20 entries,
 * each with a text as its name.
 */
const games = (count: number) => Array.from({ length: count }, () => ({ gameName: expect.any(String) }))

// The body is compared as text, so the order of its keys counts, and an unused filter must be
// missing rather than null or empty. A call without data has the body ''. The id '../a?b' has to
// arrive as '..%2Fa%3Fb': unescaped, its slash would add a path segment and its question mark
// would begin a query.
test.each<[path: string, body: string, call: () => Promise<unknown>, answer: unknown]>([
  [
    'game/getGameInfoPage',
    '{"current":1,"size":20,"type":2,"gameMerchantIds":[]}',
    () => home.getGameInfoPage([], []),
    { records: games(20) },
  ],
  [
    'game/getGameInfoPage',
    '{"current":1,"size":20,"type":2,"gameMerchantIds":["101"],"tagSlugs":["slots"],"gameIds":[5]}',
    () => home.getGameInfoPage(['101'], ['slots'], { gameTypeIds: [5] }),
    { records: [] },
  ],
  [
    'game/getGameInfoPage',
    '{"current":2,"size":20,"type":2,"tagSlugs":["live-casino"],"gameMerchantIds":[],"videoGameCode":"poker"}',
    () => home.getGameList(['live-casino'], 2, [], 'poker'),
    { current: 2, otherData: expect.arrayContaining(['roulette', 'poker']) },
  ],
  [
    'game/getGameSearchData',
    '{"current":1,"size":20,"type":2,"gameMerchantIds":[],"tagSlug":"slots","searchTerms":"qqq"}',
    () => home.getGameSearchData([], 'slots', 1, 'qqq'),
    { records: null },
  ],
  [
    'game/getGameRecommendationsAlgorithm',
    '{}',
    () => home.getGameRecommendationsAlgorithm('0'),
    { lobby: [{ tabSlug: 'popular' }, { tabSlug: 'recommended' }] },
  ],
  [
    'game/getGameCountByMerchantIds',
    '{"tagSlug":"crash"}',
    async () => (await home.getMerchantCountList('crash', [])).every(({ gameCount }) => gameCount! > 0),
    true,
  ],
  [
    'game/listTabMenu?type=1',
    '',
    () => home.getListTabMenu(),
    expect.arrayContaining([expect.objectContaining({ slug: 'crash' })]),
  ],
  [
    'card/selectHighCards',
    '{"size":10,"gameType":"1"}',
    () => home.getBetsCards('/api/web/card/selectHighCards'),
    { length: 10 },
  ],
  ['notice/unReadCount', '', () => home.unReadCount(), { messageAttachmentCount: 1 }],
  [
    'game/gameHotPage',
    '{"size":13,"tagType":1}',
    () => lists.searchPolularGameList({ size: 13, tagType: 1 }),
    games(9),
  ],
  [
    'searchHotWords/getConfigSearchHotWords',
    '{}',
    () => lists.getConfigSearchHotWords(),
    { hotWordsTen: null },
  ],
  ['game/gameDetail/..%2Fa%3Fb', '', () => GameRepository.getGameDetail('../a?b'), { baseId: 0 }],
  [
    'tripartiteGame/gameStatusCheck',
    '{"gameId":1,"gameCurrency":"PHP","walletCurrency":"PHP"}',
    () => new SportRepository().gameStatusCheck('PHP', 1, 'PHP'),
    { message: expect.any(String) },
  ],
])('%s %s', async (path, body, call, answer) => {
  const result = await call()
  expect([sent.at(-1)!.call, sent.at(-1)!.body]).toEqual([`POST /api/web/${path}`, body])
  // `toMatchObject` works on objects, so a boolean answer needs `toBe`.
  if (typeof answer === 'boolean') expect(result).toBe(answer)
  else expect(result).toMatchObject(answer as object)
})

test('a notice that the player has read stays read; a message that is gone fails', async () => {
  await expect(notifications.messageReadOne(1)).rejects.toThrow('does not exist')
  const [first] = await notifications.getNoticeList()
  expect(first!.status).toBe(0)
  await notifications.noticeReadOne(first!.id!)
  // The list is loaded again, so the status comes from the operator and not from the record in
  // `first`.
  expect((await notifications.getNoticeList())[0]!.status).toBe(1)
})

test('favourites belong to one player', async () => {
  await getFavoutitesGameIds()
  // Keeps the id itself, because the list is emptied further down while `one` is still needed.
  const [one] = favouriteGameIdsList as number[]
  expect(isFavouriteGame({ baseId: one! })).toBe(true)
  await setFavourite({ baseId: one! }, false)
  expect(isFavouriteGame({ baseId: one! })).toBe(false)
  // `isFavouriteGame` answers without waiting for a request, so this asks the server whether it
  // has the change as well.
  expect(await GameRepository.getPlayerGameStatus(one!, session.user.id)).toBe(false)

  // Logs the player out before the response with his favourites arrives. The response must be ignored.
  resetPlayer()
  // Not awaited, so the request is still under way in the next line, where `undefined` means that
  // the favourites aren't known yet. That differs from `false`, the answer for a game that isn't
  // among them.
  const late = getFavoutitesGameIds()
  expect(isFavouriteGame({ baseId: one! })).toBeUndefined()
  resetPlayer()
  session.user = new UserModel()
  await late
  expect([favouriteGameIdsList.length, isFavouriteGame(null)]).toEqual([0, false])
})
