import { UserRepository } from '@/api/account/user_repository'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { onceConnected } from '@/platform/connectivity'

declare module '@/kernel/event_bus' {
  interface Events {
    /** Opens the casino tab. */
    selectHome: NoData
  }
}

/** Logs the player out on this phone and returns to the root page; with `toHome`, to its casino tab. */
export function logOut({ toHome = false } = {}) {
  EventBusUtils.fire('logout')
  if (toHome) EventBusUtils.fire('selectHome')
  void KxSharedPrefsUtil.setStringList('searchHistory', [])
  locator.find('UserService').logout()
  navigator.backUntil('/root')
}

const UNREPORTED = sealed('token_ended')

/**
 * The tokens of sessions that have yet to be ended at the server. They are stored as one text, separated by blanks.
 */
const unreported = () => KxSharedPrefsUtil.getString(UNREPORTED)?.split(' ').filter(Boolean) ?? []
const store = (tokens: string[]) => void KxSharedPrefsUtil.setString(UNREPORTED, tokens.join(' '))

async function reportEnd(token: string) {
  await UserRepository.logout(token)
  store(unreported().filter((other) => other !== token))
}

/**
 * Ends sessions at the server: the given ones, and those for which this has failed before. Offline, it retries once
 * the phone is online again.
 */
export async function endSession(...tokens: string[]) {
  const all = new Set([...unreported(), ...tokens])
  if (tokens.length) store([...all])
  await Promise.all([...all].map(reportEnd)).catch(() => onceConnected(() => void endSession()))
}
