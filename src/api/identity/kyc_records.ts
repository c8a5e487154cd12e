import { UserRepository } from '@/api/account/user_repository'
import { dataFrom } from '@/network/call_api'
import { KycAccountBean, KycLevelBean } from './kyc_beans'

export const fetchKycAccount = async () =>
  KycAccountBean.fromJson(dataFrom(await UserRepository.fetchAccountInfo()))

/**
 * Loads what the player has submitted for his identity check: his personal data (level 1) or the pictures of his
 * document (level 2). The record is empty if he hasn't submitted them.
 */
export const fetchKycLevel = async (level: 1 | 2) =>
  KycLevelBean.fromJson(dataFrom(await UserRepository.getKYCINFOByLevel(level), {}))
