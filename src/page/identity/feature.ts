import { coming } from '@/common/page/coming'
import { addRoutes, type NoArguments } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    '/accountverify': NoArguments
    '/accountkyc': NoArguments
    '/new_kyc': NoArguments
  }
}

addRoutes({
  '/accountverify': { view: () => import('./verify/account_verify_page.vue') },
  '/accountkyc': coming,
  '/new_kyc': coming,
})
