import { id, integer, list, of, record, text } from '@/kernel/record'
import { logger } from '@/kernel/logger'
import { HttpService } from '@/network/http_service'

export enum AnnouncementStatus {
  none,
  noticed,
  started,
  ended,
}

export class AnnouncementData extends record({ context: text, language: text }) {}

/** A planned maintenance. Times are in seconds. */
export class AnnouncementBean extends record({
  id,
  beginTime: integer,
  endTime: integer,
  noticeTime: integer,
  status: integer,
  message: text,
  data: list(of(AnnouncementData)),
}) {
  /** The time until the maintenance ends, as "hh:mm:ss". `now` is in seconds. */
  formatCountdownString(now: number) {
    const left = Math.max(0, (this.endTime ?? 0) - now)
    const parts = [left / 3600, (left / 60) % 60, left % 60]
    return parts.map((part) => String(Math.trunc(part)).padStart(2, '0')).join(':')
  }
}

export class AnnouncementRepository {
  /** The planned maintenance; `null` if there is none, `undefined` if the request failed. */
  static async announcementGetInfo(playerId?: number) {
    try {
      const { code, data } = await HttpService.to.httpClient.post(
        '/api/maintenance/notice/announcement/getInfo',
        { data: { playerId } },
      )
      return code === 0 && data.data ? AnnouncementBean.fromJson(data.data) : null
    } catch (error) {
      logger.logs(`announcementGetInfo error:${String(error)}`)
      return undefined
    }
  }
}
