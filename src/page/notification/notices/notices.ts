/*
 * Loads the notices and marks them as read, one by one or all at once. The inherited list reloads
 * when `unread` grows, and also after each successful change. A single notice is changed on the
 * screen first and restored on failure, whereas marking all waits for the server and leaves the
 * new states to the reload.
 */
import type { NoticeModel } from '@/api/notification/notification_beans'
import { NotificationReportEvent } from '@/api/notification/notification_report_event'
import { NotificationRepository } from '@/api/notification/notification_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { oneAtATime } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { InboxList } from '../inbox_list'

const READ = 1

/** Notices about the player's account, such as deposits, bonuses and the identity check. */
export class Notices extends InboxList<NoticeModel> {
  protected readonly question = 'notices'
  private readonly _repository = new NotificationRepository()
  readonly readingAll = oneAtATime()

  protected get unread() {
    return locator.find('HomeController').notices.unReadCountBean.noticeCount ?? 0
  }

  protected ask = () => this._repository.getNoticeList()

  async noticeReadOne(notice: NoticeModel) {
    if (notice.status !== 0) return
    NotificationReportEvent.noticeMonomerClick()
    // Marked as read before the request, so that a second tap doesn't send another one.
    notice.status = READ
    try {
      await this._repository.noticeReadOne(notice.id ?? 0)
      void this._changed()
    } catch (error) {
      // Unread again, so that the player can retry with another tap.
      notice.status = 0
      reportError(error)
    }
  }

  /**
   * If the request fails, `_changed` is skipped: the player sees the error and no success toast,
   * and the rows stay as they were.
   */
  noticeReadAll = () =>
    this.readingAll(async () => {
      NotificationReportEvent.markReadClick()
      await this._repository.noticeReadAll()
      await this._changed()
    }).catch((error) => KxToastWidget.showError(kxErrorMessage(error)))

  private _changed() {
    KxToastWidget.showSuccess('wallet_mark_all')
    return this.load()
  }
}
