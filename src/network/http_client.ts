import { writeJson } from '@/kernel/json'
import { logger, LogLevel } from '@/kernel/logger'
import { syncClock } from '@/kernel/server_time'
import { settings } from '@/platform/settings'
import { AnswerCode } from './answer_code'
import { JsonTransformer } from './json_transformer'
import { maskAnswer, maskRequest } from './mask'
import { session } from '@/session/session'
import { NetworkErrorType, ResponseModel } from './response'
import { transfer, TransferError, type Outgoing, type TransferOptions } from './transfer'

export enum Method {
  get = 'GET',
  post = 'POST',
}

export interface RequestOptions extends TransferOptions {
  /** The body: an object, a list, a text or a multipart form. A form sets its own content type. */
  data?: unknown
  queryParameters?: Record<string, string | number | bigint>
  contentType?: string
  /** Sends the request with this session token instead of the logged-in player's. */
  token?: string
}

/**
 * Called before each request is sent; may add headers. If no interceptor returns a promise, the request is sent
 * synchronously, so that the response loads while the page is still being drawn.
 */
export type Interceptor = (request: Outgoing) => Promise<void> | void

const JSON_TYPE = 'application/json; charset=utf-8'
const LOGGED = 1000
/** These responses contain a login token, so they are not logged. */
const SECRET_ANSWERS = ['/api/web/tripartLogin', '/api/web/tripartiteGame/login']

const STATUS_TEXTS: Record<number, string> = {
  400: '请求语法错误',
  401: '未登陆',
  403: '服务器拒绝执行',
  404: '无法连接服务器',
  405: '请求方法被禁止',
  500: '服务器内部错误',
  502: '无效的请求',
  503: '服务器挂了',
  505: '不支持HTTP协议请求',
}

function bodyOf(data: unknown): string | FormData {
  if (data === undefined || data === null) return ''
  return typeof data === 'string' || data instanceof FormData ? data : writeJson(data)
}

function addressOf(path: string, query: RequestOptions['queryParameters'] = {}) {
  const address = new URL(settings.server + path)
  for (const [name, value] of Object.entries(query)) address.searchParams.append(name, String(value))
  return address.href
}

/** Sends all requests to the operator's HTTP API. */
export class HttpClient {
  static readonly _singleton = new HttpClient()
  /** Called when the server reports that the player's session has ended. */
  static onSessionEnded = () => {}

  private readonly _interceptors: Interceptor[] = []

  private constructor() {}

  addInterceptors(interceptors: Interceptor[]) {
    this._interceptors.push(...interceptors)
  }

  post = (path: string, options?: RequestOptions) => this.request(Method.post, path, options)
  get = (path: string, options?: Pick<RequestOptions, 'queryParameters'>) =>
    this.request(Method.get, path, options)

  async request(method: Method, path: string, options: RequestOptions = {}): Promise<ResponseModel> {
    const { data, queryParameters, contentType = JSON_TYPE } = options
    const headers: Outgoing['headers'] = { Accept: 'application/json, text/plain, */*' }
    try {
      const body = method === Method.get ? '' : bodyOf(data)
      if (method !== Method.get && typeof body === 'string') headers['Content-Type'] = contentType
      const request = { method, url: addressOf(path, queryParameters), headers, body }
      for (const intercept of this._interceptors) {
        const later = intercept(request)
        if (later) await later
      }
      if (options.token) headers.Token = options.token
      const sentAt = Date.now()
      const { status, text, date } = await transfer(request, options)
      // Not for GET: a cached response has an old date.
      if (method === Method.post) syncClock(date, sentAt)

      const sent = typeof body === 'string' ? maskRequest(body.slice(0, LOGGED), path) : ''
      const received = SECRET_ANSWERS.includes(path) ? '***' : maskAnswer(text.slice(0, LOGGED), path)
      logger.log(LogLevel.i, `url: ${path}, 请求参数：${sent} , response:${received}`)
      const model = new ResponseModel(status, await JsonTransformer.decode(text), headers.Token)
      if (model.code === AnswerCode.sessionEnded) refused(headers.Token)
      return model
    } catch (error) {
      if (error instanceof TransferError && error.status === 401) refused(headers.Token)
      throw failed(error, path)
    }
  }
}

/** Reports that the session has ended, unless the response belongs to an older session. */
function refused(token?: string) {
  if (token && token === session.user.token) HttpClient.onSessionEnded()
}

function failed(error: unknown, path: string) {
  if (!(error instanceof TransferError)) {
    logger.log(LogLevel.e, `Exception === ${String(error)}`)
    return NetworkErrorType.answerError.toException()
  }
  const { code, status } = error
  const text = code === 'ERR_CANCELED' ? '请求超时' : (STATUS_TEXTS[status] ?? '未知错误')
  logger.log(LogLevel.e, `${code} ${text} ${path}`)
  // Not for 502 to 504: a gateway has given up waiting, but the server may still carry out the request.
  const hasFailed = status >= 400 && status <= 500
  const { networkError, dataError } = NetworkErrorType
  return (code === 'ERR_NETWORK' ? networkError : dataError).toException(hasFailed)
}
