import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { AnswerCode } from '@/network/answer_code'
import { attempt } from '@/network/attempt'
import { kxErrorMessage, NotSuccessException, type ResponseModel } from '@/network/response'
import { watchPlace } from '@/session/session'
import { tr } from '@/translation/message'
import { openSession } from './log_in'

/** The name, the e-mail address or the phone number. */
const IN_USE = [AnswerCode.nameInUse, AnswerCode.emailInUse, AnswerCode.phoneInUse]
export const isInUse = ({ code }: ResponseModel) => IN_USE.includes(code)

/** The names, addresses and numbers that somebody has tried to open an account with here: they may be in use by himself. */
const tried = new Set<string>()
export const mayBeOwn = (name: string) => tried.has(name)

interface Opening {
  /** The name, address or number that it is opened for. */
  account: string
  /** All that is taken once the account is there, as it was typed; first the name that others see. */
  names: [string, ...string[]]
  register: () => Promise<ResponseModel>
  /** Leads to the account: `false` when there is none, `null` when that can't be told. */
  logIn: () => Promise<ResponseModel | false | null>
  answered: (answer: ResponseModel) => unknown
}

/**
 * The answer may get lost after the account was opened. Who has left the page by then, or been told to wait, isn't logged
 * in by it: somebody else may hold the phone. He hears that he has an account.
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
