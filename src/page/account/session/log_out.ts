import { EventBusUtils, type NoData } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'

declare module '@/kernel/event_bus' {
  interface Events {
    /** Back to the casino tab. */
    selectHome: NoData
  }
}

/** Logs the player out on this phone and returns to the root page, if wanted to its casino tab. */
export function logOut({ toHome = false } = {}) {
  EventBusUtils.fire('logout')
  if (toHome) EventBusUtils.fire('selectHome')
  void KxSharedPrefsUtil.setStringList('searchHistory', [])
  locator.find('UserService').logout()
  navigator.backUntil('/root')
}
