import { outcomeOf } from '@/network/outcome_of'
import { NotSuccessException, type ResponseModel } from '@/network/response'

/** The name, the e-mail address or the phone number. */
const IN_USE = [10010501, 10010502, 10010514]

/** The answer may get lost after the account was opened; `logIn` then leads to it, once it is there. */
export const openAccount = (
  register: () => Promise<ResponseModel>,
  logIn: () => Promise<ResponseModel | false>,
) =>
  outcomeOf(async () => {
    const answer = await register()
    if (IN_USE.includes(answer.code)) throw NotSuccessException.fromRespData(answer)
    return answer
  }, logIn)
