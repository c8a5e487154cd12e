import { coming } from '@/common/page/coming'
import { addRoutes } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    '/sports': { gameName: string }
  }
}

addRoutes({ '/sports': coming })
