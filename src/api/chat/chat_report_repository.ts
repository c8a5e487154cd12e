import { callApi } from '@/network/call_api'

export interface Report {
  /** The room's id as text. */
  channelsId: string
  /** The name of the player who reports the message. */
  createBy?: string
  /** The message's id. It is a text because it may have more digits than a number can hold. */
  msgId: string
  tid: number
  /** The codes of the reasons, such as "1,7,0". */
  violationType: string
}

export class ChatReportRepository {
  static async report({ channelsId, createBy, msgId, tid, violationType }: Report) {
    const data = { channelsId, createBy, msgId: BigInt(msgId), tid, violationType }
    await callApi('/api/web/chatChannel/msgReport', { data }, null)
  }
}
