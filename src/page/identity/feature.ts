/*
 * Importing this module is enough to set the feature up: it adds three routes whose pages load on
 * demand, hands a late photo to `bringBack`, and merges three pushes into one `identityReviewed`
 * event.
 */
import { EventBusUtils } from '@/kernel/event_bus'
import { afterFirstScreen } from '@/kernel/first_screen'
import { addRoutes } from '@/kernel/navigator'
import { onPush } from '@/network/pushes'
import { onLatePhoto } from '@/platform/camera'

declare module '@/kernel/navigator' {
  interface Routes {
    '/accountverify': NoArguments
    '/accountkyc': NoArguments
    '/new_kyc': NoArguments
  }
}

declare module '@/kernel/event_bus' {
  interface Events {
    /** The operator has reviewed the player's identity check. */
    identityReviewed: NoData
  }
}

declare module '@/network/pushes' {
  interface Pushes {
    push_kyc_level1_failed: unknown
    push_kyc_level2_failed: unknown
    push_kyc_level2_verified: unknown
  }
}

addRoutes({
  '/accountverify': { view: () => import('./verify/account_verify_page.vue') },
  '/accountkyc': { view: () => import('./account/account_kyc_page.vue') },
  '/new_kyc': { view: () => import('./kyc/kyc_page.vue') },
})

// `bringBack` navigates, so photos are listened for only after the first screen is up.
void afterFirstScreen().then(() =>
  onLatePhoto(async (photo) => (await import('./fields/late_photo')).bringBack(photo)),
)

/**
 * The contents of the pushes are dropped, so a listener has to fetch the new state itself.
 */
const reviewed = () => EventBusUtils.fire('identityReviewed')
onPush({
  push_kyc_level1_failed: reviewed,
  push_kyc_level2_failed: reviewed,
  push_kyc_level2_verified: reviewed,
})
