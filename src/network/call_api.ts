import { navigator } from '@/kernel/navigator'
import { list, of } from '@/kernel/record'
import { session } from '@/session/session'
import { AnswerCode } from './answer_code'
import { Method, type RequestOptions } from './http_client'
import { HttpService } from './http_service'
import { NotSuccessException, type ResponseModel } from './response'

/**
 * Sends a call, a POST unless told otherwise, and gives the answer's "data". A handleRefusal fails; so does an absent
 * "data", unless `orElse` stands for it.
 */
export async function callApi(
  path: string,
  { method = Method.post, ...options }: RequestOptions & { method?: Method } = {},
  orElse?: unknown,
): Promise<any> {
  return dataFrom(await HttpService.to.httpClient.request(method, path, options), orElse)
}

/** The same of an answer that has come. */
export function dataFrom(answer: ResponseModel, orElse?: unknown): any {
  const data = answer.data.data ?? orElse
  if (answer.code !== 0 || data === undefined) throw NotSuccessException.fromRespData(answer)
  return data
}

/** Reads a list of records; an absent one fails. */
export function rowsOf<T>(type: Parameters<typeof of<T>>[0], rows: unknown): T[] {
  const read = list(of(type))(rows, 'rows')
  if (!read) throw new TypeError('The answer has no rows')
  return read
}

/** Makes the error of a refused answer. With `needLogin`, a guest whose session has ended is sent to the login page. */
export function handleRefusal(answer: ResponseModel, { needLogin = false } = {}) {
  if (needLogin && answer.code === AnswerCode.sessionEnded && !session.isLoggedIn) navigator.toNamed('/login')
  return NotSuccessException.fromRespData(answer)
}
