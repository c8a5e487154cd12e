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
  /** The icon of the selected tab; a still picture of the same name lies beside it. */
  animation: string
  /** Tabs without a page open a route. */
  page?: LazyView | Component
}

const tab = (title: TextKey, icon: string, page?: TabModel['page']): TabModel => ({
  title,
  image: `assets/images/tabbar/${icon}_un.png`,
  animation: `assets/images/tabbar/${icon}.json`,
  page,
})

/** What the player has typed into the register form, kept until the app is closed. */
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
