import { coming } from '@/common/page/coming'
import { addRoutes, type NoArguments } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    '/turntable': NoArguments
    '/turntable_record': NoArguments
  }
}

addRoutes({ '/turntable': coming, '/turntable_record': coming })
