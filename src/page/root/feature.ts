import { locator } from '@/kernel/locator'
import { addRoutes } from '@/kernel/navigator'
import { onPush } from '@/network/pushes'
import { RootController } from './root_controller'
import RootPage from './root_page.vue'
import { RootTab } from './root_tab'

declare module '@/kernel/event_bus' {
  interface Events {
    /** The connection is back, so pages reload. */
    network: NoData
    /** Scrolls the page of a tab to its top. */
    scrollTop: { index: RootTab }
    doubletap: NoData
    openDrawer: NoData
    /** Shows a greeting after a login. */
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
    /** The operator has changed the announcement of a maintenance. */
    push_notice_content: unknown
  }
}

addRoutes({
  '/root': { view: RootPage },
  '/empty': { view: () => import('./empty_page.vue') },
})
locator.lazyPut('RootController', () => new RootController())
onPush({ push_notice_content: () => locator.find('RootController').maintenance.announcementGetInfo() })
