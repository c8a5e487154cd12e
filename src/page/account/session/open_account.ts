import { AnswerCode } from '@/network/answer_code'
import { Doubts } from '@/network/doubts'
import { place } from '@/network/orders'
import { NotSuccessException, type ResponseModel } from '@/network/response'

/** The name, the e-mail address or the phone number. */
const IN_USE = [AnswerCode.nameInUse, AnswerCode.emailInUse, AnswerCode.phoneInUse]
export const isInUse = ({ code }: ResponseModel) => IN_USE.includes(code)

interface Opening {
  /** The name, address or number that it is opened for. */
  account: string
  /** All that is taken once the account is there, as it was typed. */
  names?: string[]
  register: () => Promise<ResponseModel>
  /** Leads to the account: `false` when there is none, `null` when that can't be told. */
  logIn: () => Promise<ResponseModel | false | null>
  answered: (answer: ResponseModel) => unknown
}

/** The answer may get lost after the account was opened. */
export const openAccount = ({ account, names = [], register, logIn, answered }: Opening) =>
  place({
    wish: `open account ${account}`,
    about: { names },
    async send() {
      const answer = await register()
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
    done: answered,
  })

/** Whoever has tried to open an account with it, and doesn't know how that ended, may have it himself. */
export const mayBeOwn = (name: string) =>
  new Doubts().subjects.some((about) => 'names' in about && (about.names as string[]).includes(name))
