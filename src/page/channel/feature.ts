import { addRoutes } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    /** Closes with the `RoomPick` that the player has made. */
    '/discovery_channel': NoArguments
    /** Closes with the `RoomPick` of the new channel. */
    '/create_channel': NoArguments
  }
}

addRoutes({
  '/discovery_channel': { view: () => import('./discovery/discovery_channel_page.vue') },
  '/create_channel': { view: () => import('./create/create_channel_page.vue') },
})
