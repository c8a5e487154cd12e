import { locator } from '@/kernel/locator'
import { addRoutes } from '@/kernel/navigator'
import { onPush } from '@/network/pushes'
import { RootController } from './root_controller'
import RootPage from './root_page.vue'
import { RootTab } from './root_tab'

declare module '@/kernel/event_bus' {
  interface Events {
    /** The line is back. */
    network: NoData
    /** A tap on the selected tab leads back to the top of its page. */
    scrollTop: { index: RootTab }
    doubletap: NoData
    openDrawer: NoData
    /** Greets who has logged in, or registered. */
    loginShowSnackbar: NoData
    registerShowSnackbar: NoData
  }
}

declare module '@/kernel/navigator' {
  interface Routes {
    '/root': NoArguments
    '/empty': NoArguments
  }
}

declare module '@/network/pushes' {
  interface Pushes {
    /** The notice of a maintenance has changed. */
    push_notice_content: unknown
  }
}

addRoutes({
  '/root': { view: RootPage },
  '/empty': { view: () => import('./empty_page.vue') },
})
locator.lazyPut('RootController', () => new RootController())
onPush({ push_notice_content: () => locator.find('RootController').maintenance.announcementGetInfo() })
