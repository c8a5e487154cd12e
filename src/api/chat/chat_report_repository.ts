import { callApi } from '@/network/call_api'

export interface Report {
  /** The room's id as text. */
  channelsId: string
  /** Who reports. */
  createBy?: string
  /** Of the message: digits, more than a number holds. */
  msgId: string
  tid: number
  /** Codes of the reasons: "1,7,0". */
  violationType: string
}

export class ChatReportRepository {
  static async report({ channelsId, createBy, msgId, tid, violationType }: Report) {
    const data = { channelsId, createBy, msgId: BigInt(msgId), tid, violationType }
    await callApi('/api/web/chatChannel/msgReport', { data }, null)
  }
}
