import type { Id } from '@/kernel/record'
import { callApi, rowsOf } from '@/network/call_api'
import { MessageModel, NoticeModel } from './notification_beans'

/** Changes notifications or messages on the server. Throws if the server refuses. */
async function change(path: string, queryParameters?: { id: Id }) {
  await callApi(path, { queryParameters }, null)
}

export class NotificationRepository {
  async getNoticeList() {
    return rowsOf(NoticeModel, await callApi('/api/web/notice/list', {}, []))
  }

  async getMessageList() {
    return rowsOf(MessageModel, await callApi('/api/web/message/list', {}, []))
  }

  noticeReadOne = (id: Id) => change('/api/web/notice/read', { id })
  noticeReadAll = () => change('/api/web/notice/readAll')
  messageReadOne = (id: Id) => change('/api/web/message/read', { id })
  messageDelete = (id: Id) => change('/api/web/message/delete', { id })
  /** Claims the reward that is attached to a message. */
  messageReceive = (id: Id) => change('/api/web/message/receive', { id })
}
