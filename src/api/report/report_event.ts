import { onceMoving } from '@/kernel/after_frame'
import { writeJson } from '@/kernel/json'
import { logger, LogLevel, reportError } from '@/kernel/logger'
import { screen } from '@/kernel/screen'
import { HttpService } from '@/network/http_service'
import { maskRequest } from '@/network/mask'
import { connections } from '@/platform/connectivity'
import { deviceInfo } from '@/platform/device'
import { Application } from '@/session/application'
import { session } from '@/session/session'

type Fields = Record<string, unknown>

let device: ReturnType<typeof deviceInfo> | undefined

async function networkType() {
  const up = await connections()
  return up.includes('mobile') ? '4g' : up.includes('wifi') ? 'wifi' : 'none'
}

/** Sends analytics events to the operator, except those of guests. */
export class ReportEvent {
  /** Sends an event in the background, without a retry if that fails. */
  static async submit(event: string, { arg = {} }: { arg?: Fields } = {}) {
    logger.log(LogLevel.i, `ReportEvent Submit Event:${event} arg:${maskRequest(writeJson(arg))}`)
    if (!session.isLoggedIn) return
    const json = await ReportEvent.buildSubmitJsonString(event, arg)
    // Waits, so that the requests of a page that is just opening are sent first.
    await new Promise<void>(onceMoving)
    HttpService.to.httpClient
      .post('/dcPlatformPre/eventData/reportEvent', {
        data: ReportEvent.buildSubmitFormDataWithJsonString(json),
      })
      .then(({ code, traceId }) => {
        const answer = `-code:${code} -traceId:${traceId}`
        logger.log(
          LogLevel.i,
          `ReportEvent Submit Result ${answer}  -event:${event}  -data:${maskRequest(json)}`,
        )
      })
      .catch(reportError)
  }

  static async buildSubmitJsonString(event: string, fields: Fields) {
    const [{ id }, { language }, network] = await Promise.all([
      (device ??= deviceInfo()),
      Application.readDeviceLocale(),
      networkType(),
    ])
    const { user, site } = session
    return writeJson({
      event_name: event,
      event_time: Date.now(),
      device_model: 'Android',
      language,
      device_id: id,
      tid: user.tid,
      account_id: user.id,
      platform_id: site.platformName ?? '',
      areaCode: user.areaCode,
      international_code: user.mobileArea,
      is_login: user.id >= 1,
      currency_type: user.areaCurrency,
      choose_country: user.areaCode,
      type: 'app',
      zone_offset: ReportEvent.getTimeZoneOffset(),
      network_type: network,
      screen_height: Math.trunc(screen.height),
      screen_width: Math.trunc(screen.width),
      system_language: Application.languageCode(),
      ...fields,
    })
  }

  static buildSubmitFormDataWithJsonString(json: string) {
    const bytes = Array.from(new TextEncoder().encode(json), (byte) => String.fromCharCode(byte))
    const form = new FormData()
    form.append('file', btoa(bytes.join('')))
    return form
  }

  /** The device's offset from UTC in whole hours, positive to the east. Parts of an hour are dropped. */
  static getTimeZoneOffset = () => Math.trunc(-new Date().getTimezoneOffset() / 60)
}
