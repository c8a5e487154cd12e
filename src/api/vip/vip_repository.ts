import { dataIn, dataOf } from '@/network/data_of'
import { UserRepository } from '../account/user_repository'
import { VipExperienceBean, VipUserInfoBean } from './vip_beans'

export class VipRepository {
  static async fetchUserInfo() {
    return VipUserInfoBean.fromJson(dataIn(await UserRepository.fetchAccountInfo()))
  }

  static async fetExperienceProgress() {
    return VipExperienceBean.fromJson(await dataOf('/api/web/vip/experienceProgress', { data: {} }))
  }

  /** Redeems the experience awards of a level. */
  static fetchExpValue(awards: { wealCode: string }[]): Promise<Record<string, unknown> | null> {
    return dataOf('/api/web/vip/redeemExperienceAward', { data: awards }, null)
  }
}
