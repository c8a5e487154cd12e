/*
 * Checks the list of related games through its public state, with fake timers and mocked requests.
 * Each test gets a new `RelatedGames` for the open game 3, whose provider answers with games 1 to
 * 7. Typing goes through the text field, so the tests also cover the watcher and the pause before
 * a search.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { GameDetailBean } from '@/api/game/game_beans'
import { HomeRepository } from '@/api/home/home_repository'
import { FavouriteRepository } from '@/api/lobby/favourite_repository'
import { GameListBean, GameRecommendBean, HomeGameBean } from '@/api/lobby/home_game_bean'
import { GameSearchDataBean } from '@/api/lobby/search_bean'
import { closeController, returnController, startController } from '@/kernel/controller'
import { preferencesStore } from '@/platform/stores'
import type { GameController } from '../game_controller'
import { GameState } from '../game_state'
import { RelatedGames } from './related_games'

const games = (...ids: number[]) => ids.map((baseId) => new HomeGameBean({ baseId }))
/**
 * Mocks the prototypes, because `RelatedGames` creates a new repository for each request.
 */
const ofProvider = vi.spyOn(HomeRepository.prototype, 'getGameInfoPage')
const search = vi.spyOn(FavouriteRepository.prototype, 'getGameSearchData')
const found = (...ids: number[]) =>
  new GameSearchDataBean({
    game: ids.length ? [new GameRecommendBean({ gameRecommendationsAlgorithmVO: games(...ids) })] : [],
  })

let related: RelatedGames
/**
 * Waits as long as `PAUSE` in `RelatedGames`; with a shorter wait, the search wouldn't have
 * started yet.
 */
const type = async (text: string) => {
  related.searchController.text = text
  await vi.advanceTimersByTimeAsync(1000)
}
const shown = () => related.relatedGames.map(({ baseId }) => baseId)

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(preferencesStore, 'set').mockResolvedValue()
  ofProvider.mockResolvedValue(new GameListBean({ records: games(1, 2, 3, 4, 5, 6, 7), total: 90 }))
  const state = Object.assign(new GameState(), { gameDetail: new GameDetailBean({ baseId: 3 }) })
  related = new RelatedGames({ state, gameId: 3 } as GameController)
  startController(related)
})
afterEach(() => {
  closeController(related)
  vi.clearAllMocks()
  vi.useRealTimers()
})

test('the menu shows six other games of the provider, or the results of a search', async () => {
  await related.getRecommendData()
  expect([shown(), related.relatedTotal]).toEqual([[1, 2, 4, 5, 6, 7], 90])
  // The open game 3 stays in the results of a search; only the provider's list leaves it out.
  search.mockResolvedValue(found(3, 8))
  // Keyboards add a space after a suggested word.
  await type('bear ')
  expect([shown(), related.isSearchResult, search.mock.lastCall]).toEqual([[3, 8], true, ['bear']])
  // Without a section in the answer, the words land in `unmatched`.
  search.mockResolvedValue(found())
  await type('beard')
  expect(related.unmatched).toBe('beard')
  await type('')
  expect([shown(), related.isSearchResult, related.unmatched]).toEqual([[1, 2, 4, 5, 6, 7], false, ''])
})

test('a list that has failed loads once when the player returns', async () => {
  ofProvider.mockRejectedValueOnce(new Error('No line'))
  await related.getRecommendData()
  expect(related.isRelatedError).toBe(true)
  // The first return repeats the failed request. The second sends nothing, as the list has loaded
  // by then, which makes two calls in all.
  for (let returns = 0; returns < 2; returns++) {
    returnController(related)
    await vi.advanceTimersByTimeAsync(0)
  }
  expect([shown().length, related.isRelatedError, ofProvider.mock.calls.length]).toEqual([6, false, 2])
})

test('the results of an erased search are ignored', async () => {
  related.searchController.text = 'bear'
  // Erases the text 100 ms before the search would start. The next wait runs past that moment, so
  // a timer that wasn't stopped would show up as a call.
  await vi.advanceTimersByTimeAsync(900)
  await type('')
  expect(search).not.toHaveBeenCalled()

  let answer = (_: GameSearchDataBean) => {}
  // Holds the answer back until the provider's list is there again. If it still counted, game 8
  // alone would replace the six games.
  search.mockReturnValue(new Promise((done) => (answer = done)))
  await type('bear')
  await type('')
  answer(found(8))
  await vi.advanceTimersByTimeAsync(0)
  expect(shown()).toHaveLength(6)
})

// The first rule that matches gives the message. Three spaces are too long for the rule about one
// or two characters, so they reach the last one.
test.each([
  ['be', 'casino_search_placeholder'],
  ['bear!', 'Search terms should not contain special characters'],
  ['bear🐻', 'Search terms should not contain emoji characters'],
  ['   ', 'Search terms cannot be empty or consist of only spaces'],
])('"%s" searches nothing', async (text, message) => {
  await type(text)
  expect(related).toMatchObject({ isRelatedError: true, relatedErrorMessage: message })
  expect(search).not.toHaveBeenCalled()
})
