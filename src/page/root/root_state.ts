import { State } from '@/kernel/controller'
import type { Component } from 'vue'
import type { LazyView } from '@/kernel/lazy_view'
import type { TextKey } from '@/translation/message'
import { rootPages } from './root_pages'
import { RootTab } from './root_tab'

/** An item of the bottom bar. */
export interface TabModel {
  title: TextKey
  /** The icon while another tab is selected. */
  image?: string
  /** The animated icon of the selected tab. A still picture with the same name is in the same folder. */
  animation: string
  /** The tab's page. Tabs without one open a route instead. */
  page?: LazyView | Component
}

const tab = (title: TextKey, icon: string, page?: TabModel['page']): TabModel => ({
  title,
  image: `assets/images/tabbar/${icon}_un.png`,
  animation: `assets/images/tabbar/${icon}.json`,
  page,
})

/** The player's inputs in the register form, which are kept until the app is closed. */
export class registerTempModel extends State {
  email = ''
  usernameEmail = ''
  phone = ''
  usernamePhone = ''
  normal = ''
  usernameNormal = ''
}

export class RootState extends State {
  readonly tabs: readonly TabModel[] = [
    tab('common_casino', 'casino', rootPages.home),
    tab('common_bonus', 'bonus', rootPages.bonus),
    { title: 'common_wallet', animation: 'assets/images/tabbar/wallet.json' },
    tab('jackpot_title', 'jackpot', rootPages.jackpot),
    tab('chat_label', 'chat'),
  ]
  currentIndex = RootTab.casino
  isNoNetwork = false
  readonly registerTemp = new registerTempModel()
}
