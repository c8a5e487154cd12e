/*
 * Checks where promotion targets lead, for a player who is logged in and for a guest. Navigation
 * is replaced by a recorder, so a target is judged by the route and arguments it asks for. The
 * table covers the logged-in player, and the last test the two ways a guest can take into a game.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { HomePopupBean } from '@/api/home/home_popup_bean'
import { navigator } from '@/kernel/navigator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { PopupAdScheme } from './popup_ad_scheme'

const toNamed = vi.spyOn(navigator, 'toNamed').mockImplementation(() => undefined as never)
const target = (promotion: number, specificInfo: object) =>
  HomePopupBean.fromJson({ promotion, specificInfo })

beforeEach(() => {
  toNamed.mockClear()
  // Each test starts as a guest; a user with a token counts as logged in.
  session.user = new UserModel()
})

// Only the first hyphen of a tag's slug becomes a space, so `hot-new-slots` is read as "hot
// new-slots" and gets the title "Hot New-slots".
test.each([
  [8, {}, '/accountverify', undefined],
  [8, { jumpType: '2' }, '/new_kyc', undefined],
  [7, { jumpType: '2' }, '/wallet', { index: '1' }],
  [9, { slug: 'foxes' }, '/game', { slug: 'foxes', isDemo: false }],
  [9, { gameName: 'Digitain sport' }, '/sports', { gameName: 'Digitain sport' }],
  [10, { gameMerchantId: '7' }, '/recommend', { gameMerchantId: '7' }],
  [11, { tagSlug: 'hot-new-slots' }, '/recommend', { slug: 'hot-new-slots', title: 'Hot New-slots' }],
])('target %i with %j leads a player to %s', async (promotion, details, route, args) => {
  session.user = new UserModel({ token: 'any' })
  await PopupAdScheme.goToPage(target(promotion, details))
  // Rows without arguments spread nothing, so the route must then have been the only argument.
  expect(toNamed).toHaveBeenCalledExactlyOnceWith(
    route,
    ...(args ? [expect.objectContaining(args) as object] : []),
  )
})

test('a guest gets the demo of a game, or has to log in if there is none', async () => {
  await PopupAdScheme.goToPage(target(9, { slug: 'a', gameConfig: '{"model":2}' }))
  expect(toNamed).toHaveBeenLastCalledWith('/game', expect.objectContaining({ slug: 'a', isDemo: true }))

  // Opening the login page logs the player in at once, just for this one call.
  toNamed.mockImplementationOnce(() => (session.user = new UserModel({ token: 'any' })) as never)
  await PopupAdScheme.goToPage(target(9, { slug: 'b' }))
  const game = expect.objectContaining({ slug: 'b', isDemo: false })
  // The game opens some time after `goToPage` has returned, hence the wait. The first call, from
  // the demo above, is left out.
  await vi.waitFor(() => expect(toNamed.mock.calls.slice(1)).toEqual([['/login'], ['/game', game]]))
})
