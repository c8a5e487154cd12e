import { soon } from '@/kernel/lazy_view'
import { locator } from '@/kernel/locator'
import { addRoutes } from '@/kernel/navigator'
import { onPush } from '@/network/pushes'

declare module '@/kernel/navigator' {
  interface Routes {
    '/vip_page': NoArguments
  }
}

declare module '@/network/pushes' {
  interface Pushes {
    push_vip_level_up: unknown
    push_vip_reward_generate: unknown
  }
}

addRoutes({ '/vip_page': { view: soon(() => import('./vip_page.vue')) } })

const renew = () => {
  if (locator.isRegistered('VipController')) locator.find('VipController').load()
}
onPush({ push_vip_level_up: renew, push_vip_reward_generate: renew })
