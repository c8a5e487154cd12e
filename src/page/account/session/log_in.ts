import { watch } from 'vue'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { type Events, EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { latest } from '@/kernel/requests'
import { kxErrorMessage, NetworkErrorType, type ResponseModel } from '@/network/response'
import { session, watchPlace } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { endSession } from './log_out'

/** The token of the newest session that the app has used. */
let usedToken = ''
/** How many milliseconds a new session may stay unused before it is ended at the server. */
const UNUSED_LIMIT = 1000

/** Awaits a request that may open a session. If the app doesn't use that session, it is ended at the server. */
export async function openSession(request: Promise<ResponseModel>) {
  const answer = await request
  const { token } = (answer.data.data ?? {}) as { token?: string }
  if (token) setTimeout(() => token !== usedToken && void endSession(token), UNUSED_LIMIT)
  return answer
}

/**
 * Sends a login from the current page or dialog. If the player leaves that page before the answer comes, he
 * isn't logged in, and no error is shown.
 */
export async function logInHere(
  ask: () => Promise<ResponseModel>,
  answered: (answer: ResponseModel) => unknown,
) {
  const isStillHere = watchPlace()
  try {
    const answer = await openSession(ask())
    if (isStillHere()) await answered(answer)
  } catch (error) {
    if (isStillHere()) KxToastWidget.showError(kxErrorMessage(error))
  }
}

/**
 * Logs in `player`, the player in the server's answer, or throws if there is none. Then fires the event `greeting`.
 * `about` is passed on with the event "login".
 */
export function logIn(
  player: unknown,
  greeting: 'loginShowSnackbar' | 'registerShowSnackbar',
  about: Events['login'] = {},
) {
  const user = player ? UserModel.fromJson(player) : new UserModel()
  if (!user.token || user.id < 1) throw NetworkErrorType.answerError.toException()
  usedToken = user.token
  const kept = locator.find('UserService').login(user)
  EventBusUtils.fire('login', about)
  // Greets the player only once his login is stored, since he may close the app right after the greeting.
  void kept.then(() => EventBusUtils.fire(greeting))
}

/** The login and register pages. A login closes them all. */
export const LOGIN_PAGES = ['/register', '/login', '/tri_part_register_page']
const isAtLogin = () => navigator.layers.some(({ name }) => LOGIN_PAGES.includes(name ?? ''))

const newest = latest()

/**
 * Opens the login page for a guest. Resolves with `true` once he is logged in, or with `false` if he leaves the login
 * and register pages, or if a newer call has replaced this one.
 */
export async function askToLogIn(): Promise<boolean> {
  if (session.isLoggedIn) return true
  const left = async () => {
    await navigator.toNamed('/login')
    // Waits until the guest has left the register page, too. The login page has a link to it.
    if (isAtLogin()) await new Promise((done) => watch(isAtLogin, done, { once: true }))
  }
  return (await newest(left(), () => {})) && session.isLoggedIn
}
