import { UserRepository } from '@/api/account/user_repository'
import { dataIn } from '@/network/data_of'
import { KycAccountBean, KycLevelBean } from './kyc_beans'

export const fetchKycAccount = async () =>
  KycAccountBean.fromJson(dataIn(await UserRepository.fetchAccountInfo()))

/** A level that the player has never handed in is empty. */
export const fetchKycLevel = async (level: 1 | 2) =>
  KycLevelBean.fromJson(dataIn(await UserRepository.getKYCINFOByLevel(level), {}))
