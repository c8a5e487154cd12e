import { list, of } from '@/kernel/record'
import { Method, type RequestOptions } from './http_client'
import { HttpService } from './http_service'
import { KxNotSuccessException } from './kx_not_success_exception'
import { NotSuccessException, type ResponseModel } from './response'

/**
 * Sends a call, a POST unless told otherwise, and gives the answer's "data". A refusal fails; so does an absent
 * "data", unless `orElse` stands for it.
 */
export async function dataOf(
  path: string,
  { method = Method.post, ...options }: RequestOptions & { method?: Method } = {},
  orElse?: unknown,
): Promise<any> {
  return dataIn(await HttpService.to.httpClient.request(method, path, options), orElse)
}

/** The same of an answer that has come. */
export function dataIn(answer: ResponseModel, orElse?: unknown): any {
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

/** The error of a refused answer, after the usual reactions. */
export function refusal(answer: ResponseModel, { needLogin = false } = {}) {
  KxNotSuccessException.fromRespData(answer, { needLogin })
  return NotSuccessException.fromRespData(answer)
}
