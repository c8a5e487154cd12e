import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { AnswerCode } from '@/network/answer_code'
import { attempt } from '@/network/attempt'
import { kxErrorMessage, NotSuccessException, type ResponseModel } from '@/network/response'
import { watchPlace } from '@/session/session'
import { tr } from '@/translation/message'
import { openSession } from './log_in'

/** The server's codes for a name, an e-mail address or a phone number that is in use. */
const IN_USE = [AnswerCode.nameInUse, AnswerCode.emailInUse, AnswerCode.phoneInUse]
export const isInUse = ({ code }: ResponseModel) => IN_USE.includes(code)

/** Names and contacts that the app has tried to register. If one is in use, the account may be the player's own. */
const tried = new Set<string>()
export const mayBeOwn = (name: string) => tried.has(name)

interface Opening {
  /** The name, e-mail address or phone number to register. */
  account: string
  /** What was typed: the public user name, then the e-mail address, phone number or login id, if there is one. */
  names: [string, ...string[]]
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
export function openAccount({ account, names, register, logIn, answered }: Opening) {
  const isStillHere = watchPlace()
  let answer: ResponseModel | false | null
  return attempt({
    key: `open account ${account}`,
    async send() {
      for (const name of names) tried.add(name)
      answer = await openSession(register())
      if (isInUse(answer)) throw NotSuccessException.fromRespData(answer)
    },
    async isDone() {
      answer = await logIn()
      return answer && true
    },
    onDone(isLate) {
      if (!answer) return
      if (!isLate && isStillHere()) return answered(answer)
      if (answer.code === 0) KxToastWidget.showSuccess(`\u2068${names[0]}\u2069: ${tr('account_ready')}`)
    },
    onRefused(error) {
      if (isStillHere()) KxToastWidget.showError(kxErrorMessage(error))
    },
  })
}
