/*
 * Checks which address is opened when a bet is shared without a result callback: the app's own
 * address with the encoded link if it can be opened, or the plain website for Messenger if it
 * can't.
 */
import { expect, test, vi } from 'vitest'
import { canOpen, openOutside } from '@/platform/launcher'
import { shareFunction } from './share_function'

vi.mock('@/platform/launcher')
vi.mock('@/api/refer/refer_eran_report_event')

test.each([
  ['telegram', true, 'https://t.me/share/url?url=https%3A%2F%2Fk.test%2Fb%3F1'],
  ['messenger', false, 'https://www.messenger.com'],
] as const)('a bet is shared to %s, though nobody waits for the result', async (target, isThere, address) => {
  vi.mocked(canOpen).mockResolvedValue(isThere)
  await shareFunction(target, 'https://k.test/b?1')
  expect(vi.mocked(openOutside)).toHaveBeenLastCalledWith(address)
})
