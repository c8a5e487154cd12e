import axios, {
  AxiosError,
  type AxiosInstance,
  type AxiosProgressEvent,
  type AxiosRequestConfig,
  type AxiosResponse,
} from 'axios'
import { readJson, writeJson } from '@/kernel/json'
import { logger, LogLevel } from '@/kernel/logger'
import { isNative } from '@/platform/native'
import { settings } from '@/platform/settings'
import { maskAnswer, maskRequest } from './mask'
import { NetworkErrorType, NotSuccessException, ResponseModel } from './response'

export enum Method {
  get = 'GET',
  post = 'POST',
  put = 'PUT',
  patch = 'PATCH',
  delete = 'DELETE',
  head = 'HEAD',
}

export enum ContentType {
  json = 'application/json; charset=utf-8',
  formData = 'application/x-www-form-urlencoded;charset=utf-8; charset=utf-8',
}

export interface RequestOptions {
  /** The body: an object, a list, a text or a multipart form. */
  data?: unknown
  queryParameters?: Record<string, unknown>
  contentType?: ContentType | string
  headers?: Record<string, string>
  onSendProgress?: (sent: number, total: number) => void
}

type Interceptor = (client: AxiosInstance) => void

const LOGGED = 1000
/** The answer holds an address that logs the player into an outside game. */
const SECRET_ANSWERS = ['/api/web/tripartiteGame/login']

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

function errorText({ code, response }: AxiosError) {
  if (response) return STATUS_TEXTS[response.status] ?? '未知错误'
  if (code === AxiosError.ECONNABORTED || code === AxiosError.ETIMEDOUT) return '请求超时'
  return code === AxiosError.ERR_CANCELED ? '请求取消' : '未知错误'
}

const bodyText = (data: unknown) =>
  data === undefined
    ? ''
    : data instanceof FormData
      ? '[form]'
      : typeof data === 'string'
        ? data
        : writeJson(data)

/** The one road to the operator's HTTP API. */
export class HttpClient {
  static readonly _singleton = new HttpClient()

  private readonly client: AxiosInstance
  private readonly starts: Promise<unknown>[] = []

  private constructor() {
    this.client = axios.create({
      // A page talks to the address that it came from; the server need not allow other origins.
      baseURL: isNative
        ? settings.server
        : settings.server === globalThis.location?.origin
          ? ''
          : settings.server,
      timeout: 30_000,
      responseType: 'text',
      transitional: { silentJSONParsing: false, forcedJSONParsing: false },
      transformRequest: [],
      transformResponse: [],
      maxRedirects: 5,
      withCredentials: true,
    })
  }

  addInterceptors(interceptors: Interceptor[]) {
    for (const add of interceptors) add(this.client)
  }

  /** Holds every request back until `start` has ended, well or not. */
  waitFor(start: Promise<unknown>) {
    this.starts.push(start.catch(() => {}))
  }

  async request(method: Method, path: string, options: RequestOptions = {}): Promise<ResponseModel> {
    await Promise.all(this.starts)
    const { data, onSendProgress } = options
    const sends = method !== Method.get && method !== Method.head
    const form = options.contentType === ContentType.formData && data !== null && typeof data === 'object'
    const config: AxiosRequestConfig = {
      method,
      url: path,
      params: options.queryParameters,
      headers: {
        ...options.headers,
        // A multipart form brings its own type, with its boundary.
        ...(data instanceof FormData ? {} : { 'Content-Type': options.contentType ?? ContentType.json }),
      },
      data: !sends
        ? undefined
        : data instanceof FormData || data === undefined
          ? data
          : form
            ? new URLSearchParams(data as Record<string, string>).toString()
            : bodyText(data),
      onUploadProgress:
        onSendProgress &&
        ((event: AxiosProgressEvent) => onSendProgress(event.loaded, event.total ?? event.loaded)),
    }
    let answer: AxiosResponse<string>
    try {
      answer = await this.client.request<string>(config)
    } catch (error) {
      throw this.failed(error, path)
    }
    try {
      const shown = SECRET_ANSWERS.includes(path) ? '***' : maskAnswer(answer.data.slice(0, LOGGED))
      logger.log(
        LogLevel.i,
        `url: ${path}, 请求参数：${maskRequest(bodyText(data).slice(0, LOGGED))} , response:${shown}`,
      )
      return new ResponseModel(answer.status, readJson(answer.data))
    } catch (error) {
      logger.log(LogLevel.i, `Exception === ${String(error)}`)
      throw new NotSuccessException(-9500, String(error))
    }
  }

  private failed(error: unknown, path: string) {
    if (!(error instanceof AxiosError)) return new NotSuccessException(-9500, String(error))
    logger.log(LogLevel.e, `${error.code ?? ''} ${errorText(error)} ${path}`)
    const offline = !error.response && (error.code === AxiosError.ERR_NETWORK || navigator.onLine === false)
    return (offline ? NetworkErrorType.networkError : NetworkErrorType.dataError).toException()
  }

  post = (path: string, options?: RequestOptions) => this.request(Method.post, path, options)
  get = (path: string, options?: Pick<RequestOptions, 'data' | 'queryParameters'>) =>
    this.request(Method.get, path, options)
}
