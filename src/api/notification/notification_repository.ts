import type { Id } from '@/kernel/record'
import { dataOf, rowsOf } from '@/network/data_of'
import { MessageModel, NoticeModel } from './notification_beans'

/** Runs `done` once the server has taken the change. */
async function change(path: string, queryParameters: Record<string, unknown> | undefined, done: () => void) {
  await dataOf(path, { queryParameters }, true)
  done()
}

export class NotificationRepository {
  async getNoticeList() {
    return rowsOf(NoticeModel, await dataOf('/api/web/notice/list', {}, []))
  }

  async getMessageList() {
    return rowsOf(MessageModel, await dataOf('/api/web/message/list', {}, []))
  }

  noticeReadOne = (id: Id, done: () => void) => change('/api/web/notice/read', { id }, done)
  noticeReadAll = (done: () => void) => change('/api/web/notice/readAll', undefined, done)
  messageReadOne = (id: Id, done: () => void) => change('/api/web/message/read', { id }, done)
  messageDelete = (id: Id, done: () => void) => change('/api/web/message/delete', { id }, done)
  /** Claims the attached reward. */
  messageReceive = (id: Id, done: () => void) => change('/api/web/message/receive', { id }, done)
}
