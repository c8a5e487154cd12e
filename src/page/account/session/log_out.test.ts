/*
 * Checks that tokens which couldn't be reported stay stored, and that each is reported once when
 * the server can be reached.
 */
import { expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { NetworkErrorType } from '@/network/response'
import { endSession } from './log_out'

vi.mock('@/platform/connectivity', () => ({ onceConnected: () => () => {} }))

test('all sessions that ended offline are reported to the server', async () => {
  await KxSharedPrefsUtil.setString('token_ended', 'older')
  const told: string[] = []
  let hasLine = false
  vi.spyOn(UserRepository, 'logout').mockImplementation(async (token) => {
    if (!hasLine) throw NetworkErrorType.networkError.toException()
    told.push(token)
    return undefined as never
  })
  // The calls overlap: the second has to add 'ben' to the stored 'older ann', not overwrite it.
  await Promise.all([endSession('ann'), endSession('ben')])
  hasLine = true
  await endSession()
  // Finds nothing left to report; otherwise `told` would contain doubles.
  await endSession()
  expect(told).toEqual(['older', 'ann', 'ben'])
})
