import { UserRepository } from '@/api/account/user_repository'
import { dataFrom } from '@/network/call_api'
import { KycAccountBean, KycLevelBean } from './kyc_beans'

export const fetchKycAccount = async () =>
  KycAccountBean.fromJson(dataFrom(await UserRepository.fetchAccountInfo()))

/** Loads a level of the player's identity check. The record is empty if he has never submitted that level. */
export const fetchKycLevel = async (level: 1 | 2) =>
  KycLevelBean.fromJson(dataFrom(await UserRepository.getKYCINFOByLevel(level), {}))
