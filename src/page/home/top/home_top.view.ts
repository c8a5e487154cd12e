/*
 * Renders the banner carousel and the message button, which take their data from a `HomeNotices`
 * that the locator holds under `HomeController`. Each test changes these notices before it
 * renders, then clicks and looks at the newest layer of the navigator.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { UnReadCount } from '@/api/home/small_home_beans'
import { ImageList, TopBannerBean } from '@/api/home/top_banner_bean'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { addRoutes, navigator } from '@/kernel/navigator'
import MessageButton from '@/page/app_bar/message_button.vue'
import { session } from '@/session/session'
import { HomeNotices } from '../home_notices'
import HomeBanner from './home_banner.vue'

class Home extends Controller {
  readonly notices = this.part(new HomeNotices())
}

let notices: HomeNotices
beforeEach(() => {
  addRoutes({ '/notifications': { view: async () => ({ default: {} }) } })
  notices = locator.put('HomeController', () => new Home() as never).notices
})
afterEach(() => locator.clear())

test('each banner opens its own link and reports its own id', async () => {
  const report = vi.spyOn(HomeReportEvent, 'bannerClick').mockImplementation(() => {})
  session.site.showDomain = 'https://kelvo.test'
  // The id is the length of the link, so "/a" reports 2 and "/bb" reports 3. "/popup" and "/rules"
  // both have 6, which is why the opened address is checked as well.
  const pictures = (...urls: string[]) =>
    urls.map((url) => new ImageList({ url, resourceId: url.length, img: '/favicon.svg' }))
  notices.bannerList = [
    new TopBannerBean({ resourceType: 2, imageList: pictures('/popup') }),
    new TopBannerBean({ resourceType: 1, imageList: pictures('/a', '/bb'), specificInfo: {} }),
    new TopBannerBean({ resourceType: 1, imageList: pictures('/rules') }),
  ]
  await render(HomeBanner)
  // The carousel has a copy of the last picture in front of the first one.
  const [last, first] = document.querySelectorAll<HTMLElement>('.page')
  last!.click()
  expect(navigator.layers.at(-1)!.props).toMatchObject({ url: 'https://kelvo.test/rules' })
  first!.click()
  expect(report.mock.calls).toEqual([['6'], ['2']])
})

// The badge stops at 99, so 400 unread messages look like 99, and none leave it empty. A single
// gift among them is enough to open the notifications with index 1 instead of 0.
test.each([
  [0, 0, '', 0],
  [99, 0, '99', 0],
  [400, 1, '99', 1],
])(
  'with %i unread and %i gifts among them, the button shows "%s"',
  async (messageCount, messageAttachmentCount, badge, index) => {
    notices.unReadCountBean = new UnReadCount({ messageCount, messageAttachmentCount })
    await render(MessageButton)
    const button = page.getByRole('button')
    expect(button.element().textContent).toBe(badge)
    await button.click()
    expect(navigator.layers.at(-1)!.arguments).toEqual({ index })
  },
)
