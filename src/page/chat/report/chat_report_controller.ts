/*
 * Holds the choices of the report form and sends them to the server. The flags on `reasons` decide
 * whether a report can be sent and what it contains. Sending goes through `_once`, which also
 * tells the form whether a report is under way.
 */
import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { ChatReportRepository } from '@/api/chat/chat_report_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { oneAtATime } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { session } from '@/session/session'
import { GLOBAL } from '../room/stored_room'

declare module '@/kernel/locator' {
  interface Controllers {
    ChatReportController: ChatReportController
  }
}

const REASONS = [
  { text: 'chat_report_report_item_1', code: 1 },
  { text: 'chat_report_report_item2', code: 2 },
  { text: 'chat_report_report_item3', code: 3 },
  { text: 'chat_report_report_item4', code: 4 },
  { text: 'chat_report_report_item5', code: 5 },
  { text: 'chat_report_report_item6', code: 6 },
  { text: 'chat_report_report_item7', code: 7 },
  { text: 'chat_report_report_item8', code: 0 },
] as const

/** The form that reports a chat message to the operator. */
export class ChatReportController extends Controller {
  /**
   * Copies the reasons for each form, so that a selection doesn't carry over to the next report
   * through the shared list.
   */
  readonly reasons = REASONS.map((reason) => ({ ...reason, isSelected: false }))
  private readonly _once = oneAtATime()

  constructor(readonly message: ChatMessageBean) {
    super()
  }

  /**
   * Keeps the order of the list, not that of the taps: with the second and the last reason
   * selected, the report contains "2,0".
   */
  private get _chosen() {
    return this.reasons.filter(({ isSelected }) => isSelected)
  }

  get noneSelected() {
    return !this._chosen.length
  }

  get isBusy() {
    return this._once.busy
  }

  /** Sends the report. Resolves to whether the server has accepted it. */
  bottomTap = () =>
    this._once(async () => {
      const { id, channelsId } = this.message.payload ?? {}
      const msgId = String(id)
      // A message without an id from the server becomes "undefined" here and fails the test for
      // digits. Then, as without a reason, nothing is sent and no toast appears.
      if (this.noneSelected || !/^\d+$/.test(msgId)) return false
      const { username, tid } = session.user
      try {
        await ChatReportRepository.report({
          channelsId: String(channelsId ?? GLOBAL.channelId),
          createBy: username || undefined,
          msgId,
          tid,
          violationType: this._chosen.map(({ code }) => code).join(','),
        })
        KxToastWidget.showSuccess('chat_report_tips')
        return true
      } catch (error) {
        // The error ends here: the caller gets `false` rather than a rejection, and the player
        // sees the cause.
        KxToastWidget.showError(kxErrorMessage(error))
        return false
      }
    })
}
