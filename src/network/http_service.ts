import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { logger, LogLevel } from '@/kernel/logger'
import { deviceInfo } from '@/platform/device'
import { isNative } from '@/platform/native'
import { settings } from '@/platform/settings'
import { Application } from '@/session/application'
import { session } from '@/session/session'
import { HttpClient } from './http_client'

declare module '@/kernel/locator' {
  interface Controllers {
    HttpService: HttpService
  }
}

const firstOf = (...ids: (number | null)[]) => ids.find((id) => id !== null && id >= 1)

/** The HTTP client with this install's identity on every request. */
export class HttpService extends Controller {
  readonly httpClient = HttpClient._singleton

  /** Tells the version of the running code; the hot update knows it. */
  static codeVersion: () => Promise<string> = async () => ''

  static get to() {
    return locator.find('HttpService')
  }

  override onInit() {
    const identity = readIdentity()
    this.httpClient.waitFor(identity)
    this.httpClient.addInterceptors([
      (client) =>
        client.interceptors.request.use(async (request) => {
          const headers = identityHeaders(await identity)
          for (const [name, value] of Object.entries(headers)) request.headers.set(name, value)
          const shown = { ...headers, ...(headers.Token && { Token: '***' }) }
          logger.log(
            LogLevel.i,
            `请求方式: ${request.method}, url:${client.getUri(request)}\n 请求头: ${JSON.stringify(shown)}`,
          )
          return request
        }),
    ])
  }
}

type Identity = Awaited<ReturnType<typeof readIdentity>>

/** What cannot be read is sent empty. */
async function readIdentity() {
  const or = <T>(value: Promise<T>, other: T) => value.catch(() => other)
  const [device, clientVersion, channelId, native, tid] = await Promise.all([
    or(deviceInfo(), { id: '', model: '', release: '' }),
    or(HttpService.codeVersion(), ''),
    or(Application.getDefaultChannelId(), ''),
    Application.getChannelFromNative(),
    or<string>(Application.getDefaultTid(), ''),
  ])
  const channel = typeof native?.channel === 'string' ? native.channel : channelId
  return { device, clientVersion, channel, tid }
}

function identityHeaders({ device, clientVersion, channel, tid }: Identity): Record<string, string> {
  const { user, site } = session
  return {
    deviceCode: device.id,
    device: encodeURIComponent(device.model),
    clientVersion,
    version: device.release,
    sourcetype: 'Android',
    areaCode: user.areaCode || site.areaCode || 'SG',
    language: Application.languageCode(),
    Devicetype: 'app',
    // A browser sets it by itself, and refuses to be told.
    ...(isNative && { origin: settings.server }),
    tid: String(firstOf(user.tid, site.tid) ?? tid),
    channel: String(firstOf(user.channel) ?? channel),
    ...(user.token && { Token: user.token }),
  }
}
