import { navigator } from '@/kernel/navigator'
import { list, of } from '@/kernel/record'
import { session } from '@/session/session'
import { AnswerCode } from './answer_code'
import { Method, type RequestOptions } from './http_client'
import { HttpService } from './http_service'
import { NotSuccessException, type ResponseModel } from './response'

/**
 * Sends a request (a POST by default) and returns the "data" of the response. Throws if the server refuses it, or if there
 * is no "data" and no `orElse` to return in its place.
 */
export async function callApi(
  path: string,
  { method = Method.post, ...options }: RequestOptions & { method?: Method } = {},
  orElse?: unknown,
): Promise<any> {
  return dataFrom(await HttpService.to.httpClient.request(method, path, options), orElse)
}

/** Returns the "data" of a response, as `callApi()` does. */
export function dataFrom(answer: ResponseModel, orElse?: unknown): any {
  const data = answer.data.data ?? orElse
  if (answer.code !== 0 || data === undefined) throw NotSuccessException.fromRespData(answer)
  return data
}

/** Reads a list of records. Throws if `rows` is not a list; an empty list is fine. */
export function rowsOf<T>(type: Parameters<typeof of<T>>[0], rows: unknown): T[] {
  const read = list(of(type))(rows, 'rows')
  if (!read) throw new TypeError('The answer has no rows')
  return read
}

/** Creates the error for a refused request. With `needLogin`, it also opens the login page if the session has ended. */
export function handleRefusal(answer: ResponseModel, { needLogin = false } = {}) {
  if (needLogin && answer.code === AnswerCode.sessionEnded && !session.isLoggedIn) navigator.toNamed('/login')
  return NotSuccessException.fromRespData(answer)
}
