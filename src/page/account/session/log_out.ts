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

/** The sessions of whose end the server has yet to hear. Between them stand blanks: older versions kept a single one. */
const ended = () => KxSharedPrefsUtil.getString(ENDED)?.split(' ').filter(Boolean) ?? []
const keep = (tokens: string[]) => void KxSharedPrefsUtil.setString(ENDED, tokens.join(' '))

async function tellOf(token: string) {
  await UserRepository.logout(token)
  keep(ended().filter((other) => other !== token))
}

/** Tells the server which sessions have ended; without a line, as soon as there is one. */
export async function endSession(...tokens: string[]) {
  const all = new Set([...ended(), ...tokens])
  if (tokens.length) keep([...all])
  await Promise.all([...all].map(tellOf)).catch(() => onceConnected(() => void endSession()))
}
