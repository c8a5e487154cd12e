import { shallowReactive, watch } from 'vue'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { type Events, EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { type Layer, navigator } from '@/kernel/navigator'
import { latest } from '@/kernel/requests'
import { kxErrorMessage, NetworkErrorType, type ResponseModel } from '@/network/response'
import { session, watchPlace } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { endSession } from './log_out'

/** The session that the app has taken over last. */
let taken = ''
/** By then it has taken one over, if it goes on with it. */
const MOMENT = 1000

/** Whatever may open a session is asked this way: one that the app doesn't go on with ends again at the server. */
export async function openSession(request: Promise<ResponseModel>) {
  const answer = await request
  const { token } = (answer.data.data ?? {}) as { token?: string }
  if (token) setTimeout(() => token !== taken && void endSession(token), MOMENT)
  return answer
}

/** The pages and dialogs on which a login has begun whose answer is on its way. */
const waiting = shallowReactive(new Set<Layer | null>())
/** Whoever typed there meanwhile would end up in the account of the one before. */
export const awaitsLogin = (layer: Layer) => waiting.has(layer)

/**
 * A login belongs to the page or the dialog on which it was begun. Whoever has left that hears no more of it, and
 * nobody is logged in by it.
 */
export async function logInHere(
  ask: () => Promise<ResponseModel>,
  answered: (answer: ResponseModel) => unknown,
) {
  const isStillHere = watchPlace()
  const { top } = navigator
  waiting.add(top)
  try {
    const answer = await openSession(ask())
    if (isStillHere()) await answered(answer)
  } catch (error) {
    if (isStillHere()) KxToastWidget.showError(kxErrorMessage(error))
  } finally {
    waiting.delete(top)
  }
}

/**
 * Takes what the server has answered a login or a registration with, and tells the other pages `about` it. Fails when
 * the answer names no player.
 */
export function logIn(
  player: unknown,
  greeting: 'loginShowSnackbar' | 'registerShowSnackbar',
  about: Events['login'] = {},
) {
  const user = player ? UserModel.fromJson(player) : new UserModel()
  if (!user.token || user.id < 1) throw NetworkErrorType.answerError.toException()
  taken = user.token
  const kept = locator.find('UserService').login(user)
  EventBusUtils.fire('login', about)
  // Who reads it may close the app, and is to find himself logged in.
  void kept.then(() => EventBusUtils.fire(greeting))
}

/** The pages that lead to an account; a login closes them all. */
export const LOGIN_PAGES = ['/register', '/login', '/tri_part_register_page']
const isAtLogin = () => navigator.layers.some(({ name }) => LOGIN_PAGES.includes(name ?? ''))

const newest = latest()

/**
 * Asks a guest to log in, and tells whether there is a player then. Who leaves these pages as a guest has given up what
 * he wanted to log in for; a newer wish takes the place of an older one.
 */
export async function loggedIn(): Promise<boolean> {
  if (session.isLoggedIn) return true
  const left = async () => {
    await navigator.toNamed('/login')
    // He may have gone on to another one of them.
    if (isAtLogin()) await new Promise((done) => watch(isAtLogin, done, { once: true }))
  }
  return (await newest(left(), () => {})) && session.isLoggedIn
}
