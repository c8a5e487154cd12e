/*
 * Checks which links may open a jackpot page, because the address built for it carries the
 * player's token. A refused link shows up as an empty list of navigator calls.
 */
import { expect, test, vi } from 'vitest'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { jackpotOpenApp } from './jackpot_open_app'

test.each([
  ['/jackpot-attached?id=7', true],
  ['/jackpot-invited?id=7', true],
  ['/jackpot-attached/../logout?id=7', false],
  ['/jackpot-attachedly?id=7', false],
  ['/redirect?to=https://evil.test', false],
  ['.evil.test/jackpot-attached?id=7', false],
  ['@evil.test/jackpot-attached?id=7', false],
])('a link to %s opens a page that learns the token: %s', (query, opens) => {
  const open = vi.spyOn(navigator, 'to').mockReturnValue(null as never)
  // Spying again on the same method returns the same spy, which still holds the calls of earlier
  // rows.
  open.mockClear()
  vi.spyOn(locator, 'find').mockReturnValue({ getInviteCode: () => '' } as never)
  session.site = new HallPlatformBean({ showDomain: 'https://kelvo.test' })
  session.user = new UserModel({ token: 'secret' })
  jackpotOpenApp(query)
  expect(
    open.mock.calls.map(([, props]) => String(props?.url).startsWith('https://kelvo.test/jackpot-')),
  ).toEqual(opens ? [true] : [])
})
