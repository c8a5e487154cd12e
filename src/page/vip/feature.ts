import { coming } from '@/common/page/coming'
import { addRoutes, type NoArguments } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    '/vip_page': NoArguments
  }
}

addRoutes({ '/vip_page': coming })
