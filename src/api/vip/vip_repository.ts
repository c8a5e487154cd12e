/*
 * Fetches the account data and level progress for the VIP pages as beans, and redeems awards,
 * whose answer is returned unconverted.
 */
import { dataFrom, callApi } from '@/network/call_api'
import { UserRepository } from '../account/user_repository'
import { VipExperienceBean, VipUserInfoBean } from './vip_beans'

export class VipRepository {
  static async fetchUserInfo() {
    return VipUserInfoBean.fromJson(dataFrom(await UserRepository.fetchAccountInfo()))
  }

  static async fetExperienceProgress() {
    return VipExperienceBean.fromJson(await callApi('/api/web/vip/experienceProgress', { data: {} }))
  }

  /** Redeems the experience awards of a level. */
  static fetchExpValue(awards: { wealCode: string }[]): Promise<Record<string, unknown> | null> {
    // The list itself is the request's data, with no object around it.
    return callApi('/api/web/vip/redeemExperienceAward', { data: awards }, null)
  }
}
