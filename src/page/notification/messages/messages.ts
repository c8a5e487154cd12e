import type { MessageModel } from '@/api/notification/notification_beans'
import { NotificationReportEvent } from '@/api/notification/notification_report_event'
import { NotificationRepository } from '@/api/notification/notification_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { reportError } from '@/kernel/logger'
import { locator } from '@/kernel/locator'
import type { Id } from '@/kernel/record'
import { oneAtATime } from '@/kernel/requests'
import { attempt } from '@/network/attempt'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import { watchPlace } from '@/session/session'
import { InboxList } from '../inbox_list'

const NONE = -1
const CLAIMED = 3

/** The operator's messages to the player. Some of them have a reward, which the player can claim. */
export class Messages extends InboxList<MessageModel> {
  protected readonly question = 'messages'
  /** The id of the message that is expanded. `null` stands for the first one, `NONE` means that all are collapsed. */
  private _expanded: Id | null = null
  private readonly _repository = new NotificationRepository()
  /** Claims a reward or deletes a message, one at a time. */
  readonly change = oneAtATime()

  protected get unread() {
    return locator.find('HomeController').notices.unReadCountBean.messageCount ?? 0
  }

  protected async ask() {
    const messages = await this._repository.getMessageList()
    this._expanded ??= messages[0]?.id ?? null
    return messages
  }

  isExpanded = ({ id }: MessageModel) => id === (this._expanded ?? this.list.rows[0]?.id)

  toggleExpanded(message: MessageModel) {
    const opens = !this.isExpanded(message)
    this._expanded = opens ? message.id : NONE
    if (!opens) return
    NotificationReportEvent.messagesMonomerClick()
    this._repository
      .messageReadOne(message.id ?? 0)
      .then(() => this.load())
      .catch(reportError)
  }

  messageDelete = ({ id }: MessageModel) =>
    this.change(() =>
      attempt({
        key: `delete message ${id}`,
        send: () => this._repository.messageDelete(id ?? 0),
        isDone: async () => !(await this._fetchMessage(id)),
        onDone: () => {
          KxToastWidget.showSuccess('wallet_handle_success')
          return this.load()
        },
      }),
    )

  private async _fetchMessage(id: Id | null) {
    return (await this._repository.getMessageList()).find((one) => one.id === id)
  }

  /** Claims a message's reward. Once it is paid, a dialog congratulates the player. */
  messageReceive(message: MessageModel) {
    if (this.change.busy) return
    NotificationReportEvent.receiveMessagesClick()
    return this.change(() => this._receive(message))
  }

  private async _receive({ id, amount, currency }: MessageModel) {
    const isStillHere = watchPlace()
    const ending = await attempt({
      key: `claim message ${id}`,
      send: () => this._repository.messageReceive(id ?? 0),
      isDone: async () => (await this._fetchMessage(id))?.status === CLAIMED,
      onDone: () => {
        EventBusUtils.fire('coinMoneyRefresh')
        BonusDialog.congratulate(amount, currency ?? '', isStillHere)
        return this.load()
      },
    })
    // The player may have claimed the reward on another phone, so the list is reloaded.
    if (ending === 'failed') await this.load()
  }
}
