import { dataOf } from '@/network/data_of'
import { Method } from '@/network/http_client'
import { VipExperienceBean, VipUserInfoBean } from './vip_beans'

export class VipRepository {
  static async fetchUserInfo() {
    return VipUserInfoBean.fromJson(await dataOf('/api/web/player/getRwInfo', { method: Method.get }))
  }

  static async fetExperienceProgress() {
    return VipExperienceBean.fromJson(await dataOf('/api/web/vip/experienceProgress', { data: {} }))
  }

  /** Redeems the experience awards of a level. */
  static fetchExpValue(awards: { wealCode: string }[]): Promise<Record<string, unknown> | null> {
    return dataOf('/api/web/vip/redeemExperienceAward', { data: awards }, null)
  }
}
