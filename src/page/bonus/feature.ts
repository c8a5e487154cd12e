import type { NoData } from '@/kernel/event_bus'
import { coming } from '@/common/page/coming'
import { locator } from '@/kernel/locator'
import { addRoutes, type NoArguments } from '@/kernel/navigator'
import { onPush } from '@/network/pushes'
import { AuthMiddleware } from '@/session/guards'

declare module '@/kernel/event_bus' {
  interface Events {
    'finish-task': NoData
  }
}

declare module '@/kernel/navigator' {
  interface Routes {
    '/bonus_center': NoArguments
    '/bonus_details_page': NoArguments
  }
}

addRoutes({ '/bonus_center': coming, '/bonus_details_page': { ...coming, guards: [AuthMiddleware] } })
onPush({
  push_luck_compensation: ({ data }) => locator.find('BonusCenterController').showLuckCompensation(data),
})
