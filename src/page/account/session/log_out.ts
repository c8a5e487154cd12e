import { UserRepository } from '@/api/account/user_repository'
import { EventBusUtils, type NoData } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { onceConnected } from '@/platform/connectivity'
import { session } from '@/session/session'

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

/** By then the app has taken the session over, if it goes on with it. */
const MOMENT = 1000

/** Asks by a login how things stand. The session that this opens ends again, unless the app goes on with it. */
export async function askByLogin(login: Parameters<typeof UserRepository.userLogin>[0]) {
  const answer = await UserRepository.userLogin(login)
  const { token = '' } = (answer.data.data ?? {}) as { token?: string }
  if (token) setTimeout(() => token !== session.user.token && void endSession(token), MOMENT)
  return answer
}

const ENDED = 'token_ended'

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
