import { addRoutes } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    /** The page closes with the chat room that the player has picked, a `RoomPick`. */
    '/discovery_channel': NoArguments
    /** The page closes with the new chat room, a `RoomPick`. */
    '/create_channel': NoArguments
  }
}

addRoutes({
  '/discovery_channel': { view: () => import('./discovery/discovery_channel_page.vue') },
  '/create_channel': { view: () => import('./create/create_channel_page.vue') },
})
