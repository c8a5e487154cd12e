import { UserRepository } from '@/api/account/user_repository'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { onceConnected } from '@/platform/connectivity'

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

const ENDED = sealed('token_ended')

/** Tells the server that a session has ended; without a line, as soon as there is one. */
export async function endSession(token = KxSharedPrefsUtil.getString(ENDED)) {
  if (!token) return
  void KxSharedPrefsUtil.setString(ENDED, token)
  try {
    await UserRepository.logout(token)
    void KxSharedPrefsUtil.remove(ENDED)
  } catch {
    onceConnected(() => void endSession())
  }
}
