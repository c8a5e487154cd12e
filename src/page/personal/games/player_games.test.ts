/*
 * Checks how taps on a player's games change their stars and buttons, with mocks in place of the
 * server. Both tests hand the games to PlayerGames with show, tap them, and then read the result
 * from the entity that it holds.
 */
import { expect, test, vi } from 'vitest'
import { GameRepository } from '@/api/game/game_repository'
import { PersonalCenterEntity } from '@/api/personal/personal_center_entity'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { PlayerGames } from './player_games'

const UNDER_MAINTENANCE = { gameId: 3, status: 2 }

test('hearts of several games change together; during a maintenance, only favourites have buttons', () => {
  // Without a login, a tap on a star would only lead to the login page.
  session.user = new UserModel({ id: 7, token: 'token' })
  // This promise never settles, so the stars expected below must change before any reply.
  const change = vi.spyOn(GameRepository, 'enableCollect').mockReturnValue(new Promise(() => {}))
  const games = new PlayerGames(() => new Promise(() => {}))
  games.show(
    PersonalCenterEntity.fromJson({
      favourites: [UNDER_MAINTENANCE],
      mostPlayedGames: [{ gameId: 1 }, { gameId: 2 }, UNDER_MAINTENANCE],
    }),
  )
  const { favourites, mostPlayedGames } = games.entity!
  for (const game of mostPlayedGames!.slice(0, 2)) games.tap('mostPlayedGames', game, 'collect')
  // The third game was not tapped. It has its star because it is also among the favourites.
  expect(mostPlayedGames!.map(({ isCollect }) => isCollect)).toEqual([true, true, true])
  expect(change.mock.calls.map(([id]) => id)).toEqual([1, 2])

  for (const [row, game] of [
    ['mostPlayedGames', mostPlayedGames![2]!],
    ['favourites', favourites![0]!],
  ] as const) {
    // A plain tap opens the buttons, except that status 2 keeps them closed in the most played
    // row. The favourites row ignores the status.
    games.tap(row, game, 'none')
    expect(games.isOpen(row, game)).toBe(row === 'favourites')
  }
})

test('a star stays, although the games are just being reloaded', async () => {
  let save = () => {}
  vi.spyOn(GameRepository, 'enableCollect').mockReturnValue(new Promise((done) => (save = () => done(true))))
  const answer = (...favourites: { gameId: number }[]) =>
    PersonalCenterEntity.fromJson({ favourites, mostPlayedGames: [{ gameId: 1 }] })
  // The first answer lacks the new favourite, like one that was prepared before the star was
  // saved.
  const ask = vi
    .fn()
    .mockResolvedValueOnce(answer())
    .mockResolvedValue(answer({ gameId: 1 }))
  const games = new PlayerGames(ask)
  games.show(answer())
  // Looked up anew each time, because a reload brings another entity with other game objects.
  const game = () => games.entity!.mostPlayedGames![0]!
  const reloaded = games.load()
  // The tap comes while load is waiting. The first answer is then discarded and the games are
  // asked for again, hence two calls.
  games.tap('mostPlayedGames', game(), 'collect')
  save()
  await reloaded
  expect([game().isCollect, ask.mock.calls.length]).toEqual([true, 2])
})
