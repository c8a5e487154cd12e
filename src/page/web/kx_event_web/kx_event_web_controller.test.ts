/*
 * Drives the controller of event pages through its three inputs: bus events, messages from the
 * page and the result of the share sheet. The web view's `load` and `run` are spied on, so the
 * tests can read which addresses, headers and scripts reach it. Each test gets fresh session data,
 * and the controllers it opened are released afterwards through the shared `page` object.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type EventName, EventBusUtils, EventMessage } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { WebView } from '@/platform/web_view'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { KxEventWebController } from './kx_event_web_controller'

/**
 * The mock factory below is moved above the imports, so the function it uses must be created even
 * earlier.
 */
const share = vi.hoisted(() => vi.fn())
vi.mock('@/page/chat/share/chat_bottom_share', () => ({ jackpotShareTap: share }))

const page = {}
const load = vi.spyOn(WebView.prototype, 'load')
const run = vi.spyOn(WebView.prototype, 'run')
const open = (url: string, isGameJackpotActivity = false) =>
  locator.put(
    'KxEventWebController',
    () => new KxEventWebController(url, 'https://kelvo.test/s', { isGameJackpotActivity }),
    url,
    page,
  )
/** Fires events, and waits until they have been delivered. */
const fire = async (...types: EventName[]) => {
  for (const type of types) EventBusUtils.getInstance().fire(new EventMessage(type))
  await Promise.resolve()
}

beforeEach(() => {
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  session.site = HallPlatformBean.fromJson({ showDomain: 'https://kelvo.test', tid: 10, languageCode: 'en' })
  session.user = UserModel.fromJson({ token: 'secret' })
})
afterEach(() => {
  locator.release(page)
  // Clears only the recorded calls. The spies on `load` and `run` are created once for all tests
  // and must stay in place.
  vi.clearAllMocks()
})

// The first load sends the token only as a header. A login also writes it into the address, and
// the next login replaces it: `token=secret` becomes `token=other` and is not appended a second
// time. The other website gets neither, but is loaded again as well.
test('only pages of the operator’s website get the player’s token', async () => {
  open('https://kelvo.test/jackpot?a=1')
  open('https://elsewhere.test/?a=1')
  await fire('login')
  session.user = UserModel.fromJson({ token: 'other' })
  await fire('login')
  const about = { Sourcetype: 'Android', Tid: '10', Language: 'en' }
  expect(load.mock.calls).toEqual([
    ['https://kelvo.test/jackpot?a=1', { ...about, Token: 'secret' }],
    ['https://elsewhere.test/?a=1', about],
    ['https://kelvo.test/jackpot?a=1&token=secret', { ...about, Token: 'secret' }],
    ['https://elsewhere.test/?a=1', about],
    ['https://kelvo.test/jackpot?a=1&token=other', { ...about, Token: 'other' }],
    ['https://elsewhere.test/?a=1', about],
  ])
})

// A claim without a type is ignored, and so is a share whose poster is missing or a number. A
// poster of null is valid, and a claim of any type but "invited" opens tab 0.
test('the app follows known messages of the page, and ignores others', () => {
  const opened = vi.spyOn(navigator, 'toNamed').mockReturnValue(null as never)
  const event = open('https://kelvo.test/jackpot')
  for (const message of [
    'no JSON',
    '[]',
    'null',
    '{"event":"claim"}',
    '{"event":"share"}',
    '{"event":"share","poster":5}',
    '{"event":"claim","type":"invited"}',
    '{"event":"claim","type":"other"}',
    '{"event":"login"}',
    '{"event":"share","poster":null}',
  ])
    event.onJsEventReceived(message)
  expect(opened.mock.calls).toEqual([
    ['/jack_share', { initialTabIndex: 1 }],
    ['/jack_share', { initialTabIndex: 0 }],
    ['/login'],
  ])
  expect(share.mock.calls).toEqual([['https://kelvo.test/s', expect.any(Function), null]])
})

test.each([false, true])(
  'a share counts when the player returns to the app (in a game: %s)',
  async (isGame) => {
    const event = open('https://kelvo.test/jackpot', isGame)
    const [closePage, shared] = [vi.fn(), vi.fn()]
    event.closePage = closePage
    event.setUpDate(event.url, event.shareUrl, shared)
    // Receives the callback that the controller hands to the share sheet, so that the test can
    // report the outcome of a share itself.
    let tell = (_isOpen: boolean) => {}
    share.mockImplementation((_link, result: typeof tell) => void (tell = result))
    event.onJsEventReceived('{"event":"share","poster":""}')

    // The cancellation takes back the opened share, so the following return to the app must not
    // count.
    tell(true)
    tell(false)
    await fire('app-onInactive', 'app-onResume')
    expect(run).not.toHaveBeenCalled()

    tell(true)
    // The player leaves and returns twice, but the share is used up by the first return.
    await fire('app-onInactive', 'app-onResume', 'app-onInactive', 'app-onResume')
    expect(run.mock.calls).toEqual([["window.receiveDataFromFlutter('share');"]])
    expect([closePage.mock.calls.length, shared.mock.calls.length]).toEqual(isGame ? [0, 1] : [1, 0])
  },
)
