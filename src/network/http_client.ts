import axios, { AxiosError, type AxiosRequestConfig, type InternalAxiosRequestConfig } from 'axios'
import { writeJson } from '@/kernel/json'
import { logger, LogLevel } from '@/kernel/logger'
import { heedServerTime } from '@/kernel/server_time'
import { settings } from '@/platform/settings'
import { JsonTransformer } from './json_transformer'
import { maskAnswer, maskRequest } from './mask'
import { session } from '@/session/session'
import { NetworkErrorType, ResponseModel } from './response'

export enum Method {
  get = 'GET',
  post = 'POST',
}

export interface RequestOptions {
  /** The body: an object, a list, a text or a multipart form, which brings its own content type. */
  data?: unknown
  queryParameters?: Record<string, unknown>
  contentType?: string
  onSendProgress?: (sent: number, total: number) => void
  /** After how many milliseconds without any movement it is given up. Android tells of none while it sends. */
  patience?: number
}

export type Interceptor = (request: InternalAxiosRequestConfig) => Promise<InternalAxiosRequestConfig>

const JSON_TYPE = 'application/json; charset=utf-8'
/** A request is given up when nothing has moved for this long, however long it takes in all. */
const PATIENCE = 30_000
const LOGGED = 1000
/** They log the player in, here or in an outside game. */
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

/** The one road to the operator's HTTP API. */
export class HttpClient {
  static readonly _singleton = new HttpClient()
  /** The server knows the player's session no longer. */
  static onSessionEnded = () => {}

  private readonly _client = axios.create({
    responseType: 'text',
    transformRequest: [],
    transformResponse: [],
    withCredentials: true,
    // No server asks for it, and every request would wait until the browser has looked for it.
    xsrfCookieName: '',
  })

  private constructor() {}

  addInterceptors(interceptors: Interceptor[]) {
    for (const interceptor of interceptors) this._client.interceptors.request.use(interceptor)
  }

  post = (path: string, options?: RequestOptions) => this.request(Method.post, path, options)
  get = (path: string, options?: Pick<RequestOptions, 'queryParameters'>) =>
    this.request(Method.get, path, options)

  async request(method: Method, path: string, options: RequestOptions = {}): Promise<ResponseModel> {
    const { data, queryParameters, contentType = JSON_TYPE } = options
    const body = method === Method.get ? undefined : bodyOf(data)
    const answer = await this._send(
      {
        method,
        baseURL: settings.server,
        url: path,
        params: queryParameters,
        data: body,
        headers: typeof body === 'string' ? { 'Content-Type': contentType } : {},
      },
      options,
    )
    try {
      const sent = typeof body === 'string' ? maskRequest(body.slice(0, LOGGED), path) : ''
      const received = SECRET_ANSWERS.includes(path) ? '***' : maskAnswer(answer.data.slice(0, LOGGED), path)
      logger.log(LogLevel.i, `url: ${path}, 请求参数：${sent} , response:${received}`)
      const token = String(answer.config.headers.get('Token') ?? '')
      const model = new ResponseModel(answer.status, await JsonTransformer.decode(answer.data), token)
      if (model.code === 401) refused(token)
      return model
    } catch (error) {
      throw unexpected(error)
    }
  }

  private async _send(
    request: AxiosRequestConfig,
    { onSendProgress, patience = PATIENCE }: Pick<RequestOptions, 'onSendProgress' | 'patience'>,
  ) {
    // The client's own time-out counts the whole request, and Android's HTTP knows none.
    const stalled = new AbortController()
    let timer: ReturnType<typeof setTimeout> | undefined
    const moved = () => {
      clearTimeout(timer)
      timer = setTimeout(() => stalled.abort(), patience)
    }
    moved()
    const sent = Date.now()
    try {
      const answer = await this._client.request<string>({
        ...request,
        signal: stalled.signal,
        onDownloadProgress: moved,
        onUploadProgress({ loaded, total = loaded }) {
          moved()
          onSendProgress?.(loaded, total)
        },
      })
      // A cache would tell of the past.
      if (request.method === Method.post) heedServerTime(String(answer.headers.date), sent)
      return answer
    } catch (error) {
      if (error instanceof AxiosError && error.response?.status === 401)
        refused(String(error.config?.headers.get('Token') ?? ''))
      throw failed(error, request.url!)
    } finally {
      clearTimeout(timer)
    }
  }
}

/** An answer to an older session says nothing about the player who has logged in since. */
function refused(token: string) {
  if (token && token === session.user.token) HttpClient.onSessionEnded()
}

function unexpected(error: unknown) {
  logger.log(LogLevel.e, `Exception === ${String(error)}`)
  return NetworkErrorType.answerError.toException()
}

function failed(error: unknown, path: string) {
  if (!(error instanceof AxiosError)) return unexpected(error)
  const { response, code } = error
  const gaveUp = code === AxiosError.ERR_CANCELED || code === AxiosError.ECONNABORTED
  const text = response ? STATUS_TEXTS[response.status] : gaveUp ? '请求超时' : null
  logger.log(LogLevel.e, `${code} ${text ?? '未知错误'} ${path}`)
  return (response || gaveUp ? NetworkErrorType.dataError : NetworkErrorType.networkError).toException()
}
