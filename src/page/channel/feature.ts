import { coming } from '@/common/page/coming'
import { addRoutes, type NoArguments } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    '/create_channel': NoArguments
    '/discovery_channel': NoArguments
  }
}

addRoutes({ '/create_channel': coming, '/discovery_channel': coming })
