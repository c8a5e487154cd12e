/*
 * Connects the bonus pages to the app on import: it declares the event, routes and push message,
 * registers pages that are loaded only when opened, and passes a pushed offer to the bonus
 * center's controller.
 */
import { locator } from '@/kernel/locator'
import { addRoutes } from '@/kernel/navigator'
import { onPush } from '@/network/pushes'
import { AuthMiddleware } from '@/session/guards'
import type { LuckOffer } from './bonus_dialog'

declare module '@/kernel/event_bus' {
  interface Events {
    'finish-task': NoData
  }
}

declare module '@/kernel/navigator' {
  interface Routes {
    /** With `showAppBar`, the page has a back button. */
    '/bonus_center': { showAppBar?: boolean }
    '/bonus_details_page': NoArguments
  }
}

declare module '@/network/pushes' {
  interface Pushes {
    push_luck_compensation: LuckOffer
  }
}

addRoutes({
  '/bonus_center': { view: () => import('./bonus_center_page.vue') },
  '/bonus_details_page': {
    view: () => import('./records/bonus_details_page.vue'),
    guards: [AuthMiddleware],
  },
})
// The controller is looked up when a push arrives, not on import.
onPush({
  push_luck_compensation: (offer) => locator.find('BonusCenterController').showLuckCompensation(offer),
})
