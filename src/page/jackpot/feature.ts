/*
 * Connects the jackpot feature to the app when imported: its share page, controllers and push
 * handlers.
 */
import { locator } from '@/kernel/locator'
import { addRoutes } from '@/kernel/navigator'
import { onPush } from '@/network/pushes'
import { AuthMiddleware, RemoveDuplicatePageMiddleware } from '@/session/guards'
import { JackpotController } from './jackpot_controller'
import { jackpotRed, remainReward } from './jackpot_pushes'

declare module '@/kernel/navigator' {
  interface Routes {
    '/jack_share': { initialTabIndex?: number }
  }
}

addRoutes({
  '/jack_share': {
    view: () => import('./share/jackpot_share_page.vue'),
    guards: [AuthMiddleware, RemoveDuplicatePageMiddleware('/jack_share')],
  },
})
locator.lazyPut('JackpotController', () => new JackpotController())
// A second instance with its own list and position, so swiping in one doesn't move the other.
// `remainReward` finds both by their tags.
locator.lazyPut('JackpotController', () => new JackpotController(), 'home')
onPush({ push_jackpot_activity_remain_reward: remainReward, push_jackpot_activity_red: jackpotRed })
