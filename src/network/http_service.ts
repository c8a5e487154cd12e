import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { logger, LogLevel } from '@/kernel/logger'
import { deviceInfo } from '@/platform/device'
import { isNative } from '@/platform/native'
import { settings } from '@/platform/settings'
import { Application } from '@/session/application'
import { session } from '@/session/session'
import { keepLongIntegers } from './exact_answers'
import { HttpClient, type Interceptor } from './http_client'
import { maskRequest } from './mask'
import type { Outgoing } from './transfer'

declare module '@/kernel/locator' {
  interface Controllers {
    HttpService: HttpService
  }
}

/** Provides the HTTP client, and adds headers with the device, the version and the player to every request. */
export class HttpService extends Controller {
  readonly httpClient = HttpClient._singleton

  /** Returns the version of the running code. Set by the module that downloads new versions of the app's code. */
  static codeVersion: () => Promise<string> = async () => ''

  static get to() {
    return locator.find('HttpService')
  }

  /** The device and version data for the request headers. It is loaded once at start, and requests wait for it. */
  private readonly _identity = readIdentity()

  override onInit() {
    if (isNative) keepLongIntegers()
    this.httpClient.addInterceptors([headerInterceptor(this._identity)])
  }

  /** Resolves when the device and version data for the request headers has loaded, or after 200 ms. */
  async ready() {
    await Promise.race([this._identity, new Promise((done) => setTimeout(done, 200))])
    // Wait one more tick, so that requests that were held back until now are sent before the caller continues.
    await new Promise((done) => setTimeout(done))
  }
}

/** Reads the device and version data for the request headers. Values that can't be read are sent empty. */
async function readIdentity() {
  const orEmpty = (text: Promise<string>) => text.catch(() => '')
  const [device, clientVersion, native, channelId, tid] = await Promise.all([
    deviceInfo().catch(() => ({ id: '', model: '', release: '' })),
    orEmpty(HttpService.codeVersion()),
    Application.getChannelFromNative(),
    orEmpty(Application.getDefaultChannelId()),
    orEmpty(Application.getDefaultTid()),
  ])
  const channel = typeof native?.channel === 'string' ? native.channel : channelId
  return { device, clientVersion, channel, tid }
}

type Identity = Awaited<ReturnType<typeof readIdentity>>

const firstSet = (...ids: (number | null)[]) => ids.find((id) => id !== null && id >= 1)

function identityHeaders({ device, clientVersion, channel, tid }: Identity): Record<string, string> {
  const { user, site } = session
  return {
    deviceCode: device.id,
    device: device.model,
    clientVersion,
    version: device.release,
    sourcetype: 'Android',
    areaCode: user.areaCode || site.areaCode || 'SG',
    language: Application.languageCode(),
    Devicetype: 'app',
    // Browsers set this header themselves, and don't allow a page to do so.
    ...(isNative && { origin: settings.server }),
    tid: String(firstSet(user.tid, site.tid) ?? tid),
    channel: String(firstSet(user.channel) ?? channel),
    ...(user.token && { Token: user.token }),
  }
}

function headerInterceptor(reading: Promise<Identity>): Interceptor {
  let identity: Identity | undefined
  void reading.then((read) => (identity = read))
  const stamp = ({ method, url, headers }: Outgoing, by: Identity) => {
    const own = identityHeaders(by)
    Object.assign(headers, own)
    logger.log(LogLevel.i, `请求方式: ${method}, url:${url}\n 请求头: ${maskRequest(JSON.stringify(own))}`)
  }
  return (request) => (identity ? stamp(request, identity) : reading.then((read) => stamp(request, read)))
}
