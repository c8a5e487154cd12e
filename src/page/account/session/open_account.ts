import { AnswerCode } from '@/network/answer_code'
import { place } from '@/network/orders'
import { NotSuccessException, type ResponseModel } from '@/network/response'

/** The name, the e-mail address or the phone number. */
const IN_USE = [AnswerCode.nameInUse, AnswerCode.emailInUse, AnswerCode.phoneInUse]

interface Opening {
  /** The name, address or number that it is opened for. */
  account: string
  register: () => Promise<ResponseModel>
  /** Leads to the account, once it is there. */
  logIn: () => Promise<ResponseModel | false>
  answered: (answer: ResponseModel) => unknown
}

/** The answer may get lost after the account was opened. */
export const openAccount = ({ account, register, logIn, answered }: Opening) =>
  place({
    wish: `open account ${account}`,
    async send() {
      const answer = await register()
      if (IN_USE.includes(answer.code)) throw NotSuccessException.fromRespData(answer)
      return answer
    },
    known: [],
    async look() {
      const answer = await logIn()
      return answer ? [{ key: account, result: answer }] : []
    },
    done: answered,
  })
