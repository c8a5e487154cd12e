import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { AnswerCode } from '@/network/answer_code'
import { Doubts } from '@/network/doubts'
import { named, place } from '@/network/orders'
import { kxErrorMessage, NotSuccessException, type ResponseModel } from '@/network/response'
import { whileOnTop } from '@/session/session'
import { openSession } from './log_in'

/** The name, the e-mail address or the phone number. */
const IN_USE = [AnswerCode.nameInUse, AnswerCode.emailInUse, AnswerCode.phoneInUse]
export const isInUse = ({ code }: ResponseModel) => IN_USE.includes(code)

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
  const isStillHere = whileOnTop()
  const name = () => names[0]
  return place({
    wish: `open account ${account}`,
    name,
    about: { names },
    async send() {
      const answer = await openSession(register())
      if (isInUse(answer)) throw NotSuccessException.fromRespData(answer)
      return answer
    },
    known: [],
    async look() {
      const answer = await logIn()
      if (!answer) return answer === null ? null : []
      return [{ key: account, time: 'own', result: answer }]
    },
    repeats: 'once',
    done(answer, when) {
      if (when !== 'late' && isStillHere()) return answered(answer)
      if (answer.code === 0) KxToastWidget.showSuccess(named(name, 'account_ready'))
    },
    refused(error) {
      if (isStillHere()) KxToastWidget.showError(kxErrorMessage(error))
    },
  })
}

/** Whoever has tried to open an account with it, and doesn't know how that ended, may have it himself. */
export const mayBeOwn = (name: string) =>
  new Doubts().subjects.some((about) => 'names' in about && (about.names as string[]).includes(name))
