/*
 * Checks which answer is shown when requests overlap, fail or outlast a change of player. The
 * tests hold a promise open through answerLate, change the state meanwhile and settle it later, so
 * the order of arrival is exact.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { OneAnswer } from './one_answer'
import { ViewState } from './view_state'

beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue())

test('the old answer stays during a reload, and if the reload fails', async () => {
  const ask = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new Error('No line'))
  const one = new OneAnswer(ask)
  const seen = () => [ViewState[one.viewState], one.answer]
  // Array items are evaluated in order, so seen() reads the state after the load has ended.
  expect([await one.load(), seen()]).toEqual([false, ['error', null]])

  let answerLate = (_: string) => {}
  ask.mockReturnValueOnce(new Promise((done) => (answerLate = done)))
  const late = one.load()
  expect(seen()).toEqual(['busy', null])
  ask.mockResolvedValueOnce('new')
  expect([await one.load(), seen()]).toEqual([true, ['idle', 'new']])
  // The older request settles last. Its load gives false, and the newer answer stays.
  answerLate('old')
  expect([await late, seen()]).toEqual([false, ['idle', 'new']])

  ask.mockRejectedValueOnce(new Error('No line'))
  const again = one.load()
  expect(seen()).toEqual(['idle', 'new'])
  expect([await again, seen()]).toEqual([false, ['idle', 'new']])
})

test('a page that is opened again begins with its last answer, but not with that of another player', async () => {
  const ask = vi.fn(async () => 'of Ana')
  const open = () => new OneAnswer(ask).keptAs('profile')
  session.user = new UserModel({ id: 1 })
  let answerLate = (_: string) => {}
  await open().load()
  expect(open().answer).toBe('of Ana')
  ask.mockReturnValueOnce(new Promise((done) => (answerLate = done)))
  // The key for storing is made when load() starts, so this answer belongs to player 1, whoever is
  // logged in when it arrives.
  const late = open().load()

  session.user = new UserModel({ id: 2 })
  resetPlayer()
  answerLate('of Ana')
  await late
  expect([open().answer, ViewState[open().viewState]]).toEqual([null, 'busy'])
})
