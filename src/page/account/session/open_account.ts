import { shallowReactive } from 'vue'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { type Layer, navigator } from '@/kernel/navigator'
import { AnswerCode } from '@/network/answer_code'
import { attempt } from '@/network/attempt'
import { kxErrorMessage, NotSuccessException, type ResponseModel } from '@/network/response'
import { watchPlace } from '@/session/session'
import { tr } from '@/translation/message'
import { openSession } from './log_in'

/** The server's codes for a name, an e-mail address or a phone number that is in use. */
const IN_USE = [AnswerCode.nameInUse, AnswerCode.emailInUse, AnswerCode.phoneInUse]

/** The pages and dialogs whose registration has been sent and isn't answered yet. */
const pending = shallowReactive(new Set<Layer | null>())
/**
 * Whether a registration from this page has been sent. Until it is answered, its entries can't be changed: they may
 * already belong to an account.
 */
export const awaitsAccount = (layer: Layer) => pending.has(layer)

interface Opening {
  /** The name, e-mail address or phone number to register. */
  account: string
  /** The public user name. */
  userName: string
  register: () => Promise<ResponseModel>
  /** Logs in to the account. Resolves with `false` if it doesn't exist, and with `null` if that is unknown. */
  logIn: () => Promise<ResponseModel | false | null>
  answered: (answer: ResponseModel) => unknown
}

/**
 * Registers an account. If the answer gets lost, a login finds out whether the account exists. If that takes
 * long, or if the player has left the page, he isn't logged in. Only a message says that the account is ready,
 * because somebody else may hold the phone by then.
 */
export function openAccount({ account, userName, register, logIn, answered }: Opening) {
  const isStillHere = watchPlace()
  const { top } = navigator
  let answer: ResponseModel | false | null
  pending.add(top)
  return attempt({
    key: `open account ${account}`,
    async send() {
      const registered = await openSession(register())
      // If the name is in use, an earlier request may have opened this account: browsers can send a request twice. Then
      // the player can log in.
      answer = IN_USE.includes(registered.code) ? await logIn() : registered
      if (!answer) throw NotSuccessException.fromRespData(registered)
    },
    async isDone() {
      answer = await logIn()
      return answer && true
    },
    onDone(isLate) {
      if (!answer) return
      if (!isLate && isStillHere()) return answered(answer)
      if (answer.code === 0) KxToastWidget.showSuccess(`\u2068${userName}\u2069: ${tr('account_ready')}`)
    },
    onRefused(error) {
      if (isStillHere()) KxToastWidget.showError(kxErrorMessage(error))
    },
  }).finally(() => pending.delete(top))
}
