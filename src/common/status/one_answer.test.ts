import { beforeEach, expect, test, vi } from 'vitest'
import { OneAnswer } from './one_answer'
import { ViewState } from './view_state'

beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue())

test('what has come stays while it is asked for anew, and when that fails', async () => {
  const ask = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new Error('No line'))
  const one = new OneAnswer(ask)
  const seen = () => [ViewState[one.viewState], one.answer]
  expect([await one.load(), seen()]).toEqual([false, ['error', null]])

  let answerLate = (_: string) => {}
  ask.mockReturnValueOnce(new Promise((done) => (answerLate = done)))
  const late = one.load()
  expect(seen()).toEqual(['busy', null])
  ask.mockResolvedValueOnce('new')
  expect([await one.load(), seen()]).toEqual([true, ['idle', 'new']])
  answerLate('old')
  expect([await late, seen()]).toEqual([false, ['idle', 'new']])

  ask.mockRejectedValueOnce(new Error('No line'))
  const again = one.load()
  expect(seen()).toEqual(['idle', 'new'])
  expect([await again, seen()]).toEqual([false, ['idle', 'new']])
})
