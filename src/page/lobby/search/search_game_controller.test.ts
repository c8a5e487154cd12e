/*
 * Drives the search controller with fake timers and with searches that the tests answer by hand.
 * Before each test, the repository's requests are replaced and the stored history is emptied; the
 * controller comes last, because it loads words, popular games and history when it starts. A test
 * then types, lets the pause before a search run out, and settles the request through `asked`.
 * Afterwards, the controller is released while the timers are still fake.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { HomeRepository } from '@/api/home/home_repository'
import { FavouriteRepository } from '@/api/lobby/favourite_repository'
import { GameListBean } from '@/api/lobby/home_game_bean'
import { GameSearchDataBean, SearchHotwordBean } from '@/api/lobby/search_bean'
import { ViewState } from '@/common/status/view_state'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { locator } from '@/kernel/locator'
import { NetworkErrorType } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { SearchGameController } from './search_game_controller'
import { SearchHistory } from './search_history'

useOperator()
/**
 * The controller creates its own repository, so the requests have to be replaced on the prototype.
 */
const repository = FavouriteRepository.prototype
const page = {}
const answerOf = (...names: string[]) =>
  GameSearchDataBean.fromJson({
    game: [{ gameRecommendationsAlgorithmVO: names.map((gameName, baseId) => ({ baseId, gameName })) }],
  })

let search: SearchGameController
/** The searches that were sent, by their words. The test decides when and how each is answered. */
let asked: Record<string, { found(...names: string[]): void; fail(): void }>
const found = () => search.resultGames.map(({ gameName }) => gameName)
/**
 * The watcher needs the tick to see each text before the next one replaces it. The 300 ms are
 * shorter than the controller's pause of 1000 ms, so each further text restarts the wait.
 */
async function type(...texts: string[]) {
  for (const text of texts) {
    search.textController.text = text
    await nextTick()
    await vi.advanceTimersByTimeAsync(300)
  }
}
const pause = () => vi.advanceTimersByTimeAsync(1000)

beforeEach(async () => {
  vi.useFakeTimers()
  asked = {}
  vi.spyOn(repository, 'getConfigSearchHotWords').mockResolvedValue(new SearchHotwordBean())
  vi.spyOn(repository, 'getPolularGameList').mockResolvedValue([])
  vi.spyOn(repository, 'getGameSearchData').mockImplementation(
    (word) =>
      new Promise((done, fail) => {
        // The entry exists as soon as the request is made. A second search for the same word
        // overwrites it, so `asked` then answers the newer request.
        asked[word] = { found: (...names) => done(answerOf(...names)), fail: () => fail(new Error('500')) }
      }),
  )
  await SearchHistory.clearHistory()
  search = locator.put('SearchGameController', () => new SearchGameController(), '', page)
})
afterEach(() => {
  locator.release(page)
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a search starts after a pause in typing, unless the text was erased', async () => {
  await type('dr', 'dra', 'dragon ')
  expect(asked).toEqual({})
  await pause()
  expect(Object.keys(asked)).toEqual(['dragon'])
  expect(search.textController.text).toBe('dragon ')

  // Two letters are fewer than the three a search needs, so the running search is dropped, and its
  // late answer must leave neither results nor history.
  await type('dr')
  asked.dragon!.found('Paper Moon Dragon')
  await pause()
  expect([search.viewState, search.hasResult, search.historyList]).toEqual([ViewState.idle, false, []])

  // The empty text comes 300 ms after "tiger" and cancels its search. Below, releasing the
  // controller does the same to "panda".
  await type('tiger', '')
  await pause()
  await type('panda')
  locator.release(page)
  await pause()
  expect(Object.keys(asked)).toEqual(['dragon'])
})

test('only the newest search fills the page', async () => {
  await type('drag')
  // A direct call skips the minimum length, so even "Go" is searched. It also cancels the waiting
  // search for "drag".
  void search.getGameSearchDataByKeyWord('Go')
  await pause()
  expect([Object.keys(asked), search.textController.text]).toEqual([['Go'], 'Go'])
  void search.getGameSearchDataByKeyWord('Tiger')
  // The answers arrive in reverse order: the older one, for "Go", comes last and must not replace
  // the newer results.
  asked.Tiger!.found('Grand Pier Tiger')
  asked.Go!.found('Golden Reed')
  await pause()
  expect([found(), search.historyList]).toEqual([['Grand Pier Tiger'], ['Tiger']])
})

test('results disappear when another word is typed', async () => {
  await type('dragon')
  await pause()
  await type('wolves')
  asked.dragon!.found('Drawbridge Dragon')
  // The first change, to "wolves", removed the results and set the page to busy. Typing "dragon"
  // again only restarts the pause, so the page stays busy although no request is running.
  await type('dragon')
  expect([search.viewState, found(), search.historyList]).toEqual([ViewState.busy, [], []])
  await pause()
  asked.dragon!.found('Drawbridge Dragon')
  await pause()
  expect(found()).toEqual(['Drawbridge Dragon'])
  await type('wolves')
  expect(found()).toEqual([])
})

test('all matching games are counted, and load page by page', async () => {
  // The games have the keys 0 to 59 and 60 to 119. Of the second group, ten are used, which makes
  // 70 in total.
  const [first, next] = [0, 60].map((from) => Array.from({ length: 60 }, (_, i) => ({ baseId: from + i })))
  const section = { gameRecommendationsAlgorithmVO: first, gameCount: 70 }
  vi.mocked(repository.getGameSearchData).mockResolvedValue(GameSearchDataBean.fromJson({ game: [section] }))
  const rest = vi
    .spyOn(HomeRepository.prototype, 'getGameSearchData')
    .mockResolvedValue(GameListBean.fromJson({ records: next!.slice(0, 10) }))
  // Wide letters, as a Chinese keyboard writes them.
  search.textController.paste('ｄｒａｇｏｎ')
  await pause()
  expect([search.gameCount, search.resultGames.length]).toEqual([70, 60])
  await search.games.loadMore()
  // The first 60 games count as three pages of 20, so the next page is 4. It is also the last, as
  // 70 / 20 rounds up to 4.
  expect(rest).toHaveBeenCalledExactlyOnceWith([], '', 4, 'dragon')
  expect([search.resultGames.length, search.games.refreshController.footer]).toEqual([70, 'end'])
})

test('a failed search is tried again, and only words that find something are remembered', async () => {
  await type('lucky')
  await pause()
  asked.lucky!.fail()
  await pause()
  expect(search.viewState).toBe(ViewState.error)
  void search.retry()
  // This answers the request of the retry, with no games. The search counts as done, but the word
  // isn't stored.
  asked.lucky!.found()
  await pause()
  expect([search.viewState, search.isSearched, search.hasResult]).toEqual([ViewState.idle, true, false])
  expect(search.historyList).toEqual([])
})

test("the popular games are shown even if the suggested words don't load", async () => {
  // This request never settles, so only the time limit for the words can end the wait.
  vi.mocked(repository.getConfigSearchHotWords).mockReturnValue(new Promise(() => {}))
  const slow = {}
  const page = locator.put('SearchGameController', () => new SearchGameController(), 'slow', slow)
  expect(page.areWordsSettled).toBe(false)
  await vi.advanceTimersByTimeAsync(5000)
  expect(page.areWordsSettled).toBe(true)
  locator.release(slow)
})

test('suggested words that failed to load are retried', async () => {
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  vi.mocked(repository.getConfigSearchHotWords)
    .mockRejectedValueOnce(NetworkErrorType.networkError.toException())
    .mockResolvedValue(new SearchHotwordBean({ hotWordsOne: 'tiger' }))
  // The words that loaded at the start were empty, so returning to the page asks again. The first
  // attempt fails and the second brings "tiger".
  search.onReturn()
  await pause()
  expect(search.hotWords).toEqual(['tiger'])
})

test('the history holds the ten newest words, each once', async () => {
  // Eleven words are one more than the history holds, so "word 0" drops out.
  const words = Array.from({ length: 11 }, (_, i) => `word ${i}`)
  for (const word of words) await search.addToHistory(word)
  expect(search.historyList).toEqual(words.slice(1).reverse())
  await search.addToHistory('word 5')
  expect(search.historyList.slice(0, 2)).toEqual(['word 5', 'word 10'])
  await search.deleteHistoryItem('word 5')
  expect(search.historyList).not.toContain('word 5')
})
