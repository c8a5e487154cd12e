import { UserRepository } from '@/api/account/user_repository'
import { dataFrom } from '@/network/call_api'
import { KycAccountBean, KycLevelBean } from './kyc_beans'

export const fetchKycAccount = async () =>
  KycAccountBean.fromJson(dataFrom(await UserRepository.fetchAccountInfo()))

/** Returns an empty record if the player has never submitted this level. */
export const fetchKycLevel = async (level: 1 | 2) =>
  KycLevelBean.fromJson(dataFrom(await UserRepository.getKYCINFOByLevel(level), {}))
