import { afterEach, expect, test, vi } from 'vitest'
import { walletOf } from '../money'
import { addPlayer } from '../players'
import { DAY } from '../records'
import { bet, deposit, invite } from './life'
import { agentLevelOf, claim, sharesOf } from './shares'

afterEach(() => void vi.useRealTimers())

test('bets and deposits of referrals bring a commission, which can be claimed once, from the next day on', () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const agent = addPlayer({})
  const friend = invite(agent).player
  const friendOfHis = invite(friend).player
  for (const pesos of [1000, 400]) deposit(friend, pesos)
  bet(friend, 1234.56)
  bet(friendOfHis, 20_000)
  expect(() => claim(agent)).toThrow('nothing to claim')

  vi.setSystemTime(Date.now() + DAY)
  claim(agent)
  // 100 for the invitation, 3 % of the larger deposit, and 30 and 12 per 10,000 of the bets.
  expect(walletOf(agent, 'PHP').wallet).toBe('157.7')
  expect(() => claim(agent)).toThrow('nothing to claim')

  // The team's bets have raised the agent's level, which counts from the next day on.
  expect(agentLevelOf(sharesOf(agent))).toBe(2)
  bet(friend, 10_000)
  vi.setSystemTime(Date.now() + DAY)
  claim(agent)
  expect(walletOf(agent, 'PHP').wallet).toBe('190.7')
})
