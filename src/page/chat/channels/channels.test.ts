/*
 * Tests finding and creating chat channels against a repository whose methods are replaced in each
 * test. The main concern is timing: answers are held back and released in a chosen order, to show
 * that late ones don't overwrite newer lists or the player's choice. Both controllers work on a
 * bare chat object, whose state the tests read and change directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ChannelListRecords, ChannelRecordsBean } from '@/api/chat/channel_beans'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { GameListBean, HomeGameBean } from '@/api/lobby/home_game_bean'
import { HomeTabMenuBean, TabNameList } from '@/api/lobby/home_tabmenu_bean'
import { ViewState } from '@/common/status/view_state'
import type { ChatController } from '../chat_controller'
import { ChatState } from '../chat_state'
import { ChannelCreation } from './channel_creation'
import { ChannelDiscovery } from './channel_discovery'

/**
 * This only changes the type. The methods are replaced by the spies in each test.
 */
const repository = vi.mocked(ChatMessageRepository)
let chat: ChatController
const shown = () => chat.state.channelListBean.records?.map(({ name }) => name)

/**
 * Ids are positions, starting at 0. The type is 1 because channels of type 2 are filtered out of
 * category lists.
 */
const page = (...names: string[]) =>
  new ChannelRecordsBean({ records: names.map((name, id) => new ChannelListRecords({ id, name, type: 1 })) })

/** Requests that the test answers in any order it likes. */
function later<T>() {
  // Holds one function per request, in the order of asking: `answers[1]` answers the second
  // request.
  const answers: ((answer: T) => void)[] = []
  return { answers, ask: () => new Promise<T>((done) => answers.push(done)) }
}

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Only these two members exist. `channelId` is missing, so no channel counts as the current one
  // until a test sets it.
  chat = { state: new ChatState(), gameLoading: false } as ChatController
})
afterEach(() => vi.restoreAllMocks())

test('late answers for an older category or search are ignored; a failed load can be retried', async () => {
  const discovery = new ChannelDiscovery(chat)
  const lists = later<ChannelRecordsBean>()
  vi.spyOn(repository, 'chatChannelList').mockImplementation(lists.ask)
  const slow = discovery.chatChannelList(3)
  const quick = discovery.chatChannelList(5)
  // Both requests have gone out already, and the second is answered first. Category 5 must stay
  // when the answer for category 3 arrives.
  lists.answers[1]!(page('Crash Pilots'))
  await quick
  lists.answers[0]!(page('Fishing Pier'))
  await slow
  expect([shown(), discovery.viewState]).toEqual([['Crash Pilots'], ViewState.idle])

  // Two channels can have the same name. Only the one with the right id is marked as the current one.
  Object.assign(chat, { channelId: 1 })
  const twins = discovery.chatChannelList(5)
  lists.answers[2]!(page('Crash Pilots', 'Crash Pilots'))
  await twins
  expect(chat.state.channelListBean.records!.map(({ isCurrent }) => isCurrent)).toEqual([false, true])

  const search = vi.spyOn(repository, 'chatChannelListSearch').mockResolvedValue(page('Turma'))
  chat.state.searchController.text = 'turma'
  // The field holds "turma", so this answer is rejected. Only the words that were sent matter
  // here, without the space at the end.
  await discovery.searchGameByKeyWord('Ann & Bob ')
  expect(search.mock.lastCall![1]).toBe('Ann & Bob')
  const found = discovery.searchGameByKeyWord('turma')
  // The player types on before the answer arrives, so the old list stays and the search doesn't
  // count as done.
  chat.state.searchController.text = 'turma d'
  await found
  expect([shown(), chat.state.searchDone]).toEqual([['Crash Pilots', 'Crash Pilots'], false])

  // Fails only once; the next call gets "Turma" again. The term equals the text in the field, so
  // the retry is accepted.
  search.mockRejectedValueOnce(new Error('no line'))
  await discovery.searchGameByKeyWord('turma d')
  expect(discovery.viewState).toBe(ViewState.error)
  await discovery.retry()
  expect([shown(), chat.state.searchDone, discovery.viewState]).toEqual([['Turma'], true, ViewState.idle])
})

test('a new channel gets the game that was picked, in one of its categories', async () => {
  const creation = new ChannelCreation(chat)
  const { state } = chat
  // The ids are positions again: slots 0, crash 1, bingo 2.
  const tabs = ['slots', 'crash', 'bingo'].map(
    (slug, id) =>
      new HomeTabMenuBean({
        id,
        slug,
        lobbyShow: 1,
        nameList: ['en', 'zh'].map((language) => new TabNameList({ language, name: `${slug} ${language}` })),
      }),
  )
  vi.spyOn(repository, 'getListTabForCreate').mockResolvedValue(tabs)
  vi.spyOn(repository, 'getRemainChannelCount').mockResolvedValue(2)
  // The request for games stays open, so that it can be answered after the player has picked one.
  const games = later<GameListBean>()
  vi.spyOn(repository, 'getGameInfoByMerchantIdCreate').mockImplementation(games.ask)
  const slugs = vi.spyOn(repository, 'getTagSlugByGameIds').mockResolvedValue(['bingo', 'crash'])
  const names = () => state.selectedCategories.map(({ name }) => name)

  await creation.open()
  expect(names()).toEqual(['slots en', 'crash en', 'bingo en'])
  state.selectedCategorySlug = 'crash'
  creation.pickGame(new HomeGameBean({ baseId: 77, gameName: 'Sonic Rocket' }))
  // This late list would select game 1. The picked game 77 must remain.
  games.answers[0]!(new GameListBean({ records: [new HomeGameBean({ baseId: 1 })] }))
  // `pickGame()` doesn't return a promise, so the test waits for the categories to change. They
  // follow the order of the game's slugs, not of the tabs.
  await vi.waitFor(() => expect(names()).toEqual(['bingo en', 'crash en']))
  expect([state.selectedGameId, state.selectedTagId]).toEqual([77, 1])

  // The second game belongs only to slots, so the chosen "crash" is no longer on offer. The form
  // stays incomplete, despite a name, a game and two channels left, until a category on offer is
  // chosen.
  slugs.mockResolvedValue(['slots'])
  creation.pickGame(new HomeGameBean({ baseId: 78, gameName: 'Paper Moon' }))
  await vi.waitFor(() => expect(names()).toEqual(['slots en']))
  state.createNameController.text = 'Night Owls'
  expect(creation.isIncomplete).toBe(true)
  state.selectedCategorySlug = 'slots'
  expect(creation.isIncomplete).toBe(false)
})
