import {
  AnnouncementBean,
  AnnouncementRepository,
  AnnouncementStatus,
} from '@/api/root/announcement_repository'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { latest } from '@/kernel/requests'
import { serverNow } from '@/kernel/server_time'
import { Application } from '@/session/application'
import { session } from '@/session/session'
import { trNamed } from '@/translation/message'
import { announcementStatusAt } from './announcement_status'

const NO_TIME_LEFT = '00:00:00'
const MINUTE = 60

/** Announces a maintenance of the site, and covers the app with a notice while it lasts. */
export class Maintenance extends Controller {
  announcementBean = new AnnouncementBean()
  announcementStatus = AnnouncementStatus.none
  announcementCountdown = NO_TIME_LEFT

  private readonly _newestAnnouncement = latest()
  private _announcementLastNoticeTime = 0
  private _announcementLastLoadTime = 0
  private _stopAnnouncementTimer = () => {}
  private _stopWaiting = () => {}

  override onInit() {
    const ask = () => void this.announcementGetInfo()
    EventBusUtils.listen({ 'app-onResume': ask, network: ask })
  }

  async announcementGetInfo() {
    const request = AnnouncementRepository.announcementGetInfo(session.user.id)
    await this._newestAnnouncement(request, (announcement) => {
      // `undefined` means that the request has failed. The maintenance may still be on.
      if (announcement === undefined) return
      this.announcementBean = announcement ?? new AnnouncementBean()
      if (announcement) return this.startAnnouncementTimer()
      this.announcementStatus = AnnouncementStatus.none
      this.announcementCountdown = NO_TIME_LEFT
      this._announcementLastNoticeTime = this._announcementLastLoadTime = 0
      this._stopAnnouncementTimer()
    })
  }

  getTimestampInSeconds = () => Math.floor(serverNow() / 1000)

  /** Updates the countdown at the start of each second, so that it doesn't skip any. */
  startAnnouncementTimer() {
    this._stopAnnouncementTimer()
    this._stopAnnouncementTimer = this.after(1000 - (serverNow() % 1000), () => {
      this.startAnnouncementTimer()
      this._followAnnouncement(this.getTimestampInSeconds())
    })
  }

  private _followAnnouncement(now: number) {
    const status = announcementStatusAt(now, this.announcementBean)
    const { started, noticed, ended } = AnnouncementStatus
    const isNews = status !== this.announcementStatus
    // Closes all other pages, because the notice is shown on the root page.
    if (status === started && isNews) navigator.backUntil('/root')
    this.announcementStatus = status
    this.announcementCountdown =
      status === started ? this.announcementBean.formatCountdownString(now) : NO_TIME_LEFT

    if (status === noticed) this._noticeMaintenance(now)
    else if (status !== started) this._stopAnnouncementTimer()
    if (status === ended) {
      // When the maintenance has just ended, the app soon asks whether it was extended. If nothing has changed since,
      // it asks only once a minute, so that the phones of all players don't overload the server.
      this._stopWaiting()
      this._stopWaiting = this.after(isNews ? 1000 : MINUTE * 1000, () => void this.announcementGetInfo())
    } else if (this._announcementLastLoadTime < now - MINUTE) {
      this._announcementLastLoadTime = now
      void this.announcementGetInfo()
    }
  }

  /** Shows once a minute how soon the maintenance begins. */
  private _noticeMaintenance(now: number) {
    if (this._announcementLastNoticeTime >= now - MINUTE) return
    this._announcementLastNoticeTime = now
    if (!Application.isAppInForeground()) return
    const minutes = Math.floor(((this.announcementBean.beginTime ?? 0) - now) / MINUTE) + 1
    KxShowSnackbar.showSnackbarMoreText(
      'announcement_notice_title',
      trNamed('announcement_notice_message', {
        platform: session.site.platformName ?? '',
        minutes: Math.max(1, minutes),
      }),
    )
  }
}
