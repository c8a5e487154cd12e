/*
 * Checks which links open a page of the website, and what its two addresses contain. A spy
 * replaces navigator.to(), so nothing really opens, and opened() reads the addresses from the
 * recorded calls. The manager remembers the last followed link from one test to the next.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { JackpotShareManager } from './jackpot_share_manager'

/**
 * Every opened page gets this same layer, so a test can put it on top by returning it from
 * navigator.top.
 */
const layer = { close: vi.fn() }
const open = vi.spyOn(navigator, 'to').mockReturnValue({ layer } as never)
const opened = () => open.mock.calls.map(([, props]) => [props!.url, props!.shareUrl])

// The fixed time gives "now=5" in each address, and the token makes the player count as logged in.
beforeEach(() => {
  open.mockClear()
  vi.setSystemTime(5)
  vi.spyOn(locator, 'find').mockReturnValue({ getInviteCode: () => 'MINE' } as never)
  vi.spyOn(KxSharedPrefsUtil, 'getString').mockReturnValue('en')
  session.site = new HallPlatformBean({ showDomain: 'https://kelvo.test' })
  session.user = new UserModel({ token: 'secret' })
})

// The link is put directly behind the domain. With the last two, the host would become
// kelvo.test.evil.test or evil.test. A browser would shorten the path with "/../" to /logout.
test.each([
  ['/jackpot-attached?id=7', true],
  ['/jackpot-invited?id=7', true],
  ['/turntable-help?s=7', true],
  ['/jackpot-attached?id=7#', false],
  ['/jackpot-attached/../logout?id=7', false],
  ['/jackpot-attachedly?id=7', false],
  ['/redirect?to=https://evil.test', false],
  ['.evil.test/jackpot-attached?id=7', false],
  ['@evil.test/jackpot-attached?id=7', false],
])('a link to %s opens a page that learns the token: %s', (link, opens) => {
  JackpotShareManager.jackpotOpenApp(link)
  const url = `https://kelvo.test${link}&now=5&lang=en&app=1&isLogin=true&token=secret`
  expect(opened().map(([opened]) => opened)).toEqual(opens ? [url] : [])
})

test('a link can’t act for another player, and opens one page however often it is tapped', () => {
  // "%74oken" is "token" once decoded, and "Token" differs only in case. Both are removed, as are
  // isLogin and lang, which leaves "?id=8&s=3?".
  const link = '/jackpot-invited?%74oken=evil&id=8&Token=evil&isLogin=false&s=3?&lang=xx'
  const top = vi.spyOn(navigator, 'top', 'get').mockReturnValue(layer as never)
  for (let i = 0; i < 5; i++) JackpotShareManager.jackpotOpenApp(link)
  const query = '?id=8&s=3?&now=5'
  expect(opened()).toEqual([
    [
      `https://kelvo.test/jackpot-invited${query}&lang=en&app=1&isLogin=true&token=secret`,
      expect.not.stringContaining('evil'),
    ],
  ])
  // Another page now covers the page of the link. A second tap on the link opens its page again, on top.
  layer.close.mockClear()
  // The count of closed pages was reset just before, because the first tap had already closed the
  // page left by the previous test.
  top.mockReturnValue(null)
  JackpotShareManager.jackpotOpenApp(link)
  expect([layer.close.mock.calls.length, opened().length]).toEqual([1, 2])
})

test('the website learns who shares; the link for others does not contain it', () => {
  // This id is 2^53 + 1, which a plain number would round to …992. The missing type is written as
  // "t=0".
  const prize = { id: 9007199254740993n, activityId: 3, prizeId: 12, playerId: 1001, type: null }
  JackpotShareManager.invitedShare(prize, 'HERS')
  // Without a token the player is a guest, so the second address ends with "isLogin=false".
  session.user = new UserModel()
  JackpotShareManager.attachedShare(prize)
  const shared = '?id=9007199254740993&a=3&p=12&s=1001&t=0&now=5'
  const link = `https://kelvo.test/web/static/share/jackpot_share_info${shared.replaceAll('&', '/')}/c=MINE`
  expect(opened()).toEqual([
    [`https://kelvo.test/jackpot-invited${shared}&lang=en&app=1&c=HERS&isLogin=true&token=secret`, link],
    [`https://kelvo.test/jackpot-attached${shared}&lang=en&app=1&isLogin=false`, link],
  ])
})
