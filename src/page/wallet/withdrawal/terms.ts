import { UserRepository } from '@/api/account/user_repository'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { askBriefly, CONTENT_LIMIT } from '@/network/attempt'
import { dataFrom } from '@/network/call_api'
import { withRetries } from '@/network/with_retries'
import { asksIdentity } from '../identity_check'
import { logFailure } from '../log_failure'
import { monthQuota, type WithdrawalSide } from './withdrawal_side'
import type { WithdrawalState } from './withdrawal_state'

/** Whether the player still has to submit the first step of the identity check. */
async function isIdentityMissing() {
  const { auditStatus } = dataFrom(await UserRepository.getKYCINFOByLevel(1), {}) as { auditStatus?: number }
  return auditStatus !== 0 && auditStatus !== 1
}

const UNDER_REVIEW = 1

/** Whether a withdrawal is under review. If the server doesn't answer in time, returns `known`. */
async function hasOpenOrder(known: boolean) {
  const orders = WalletRepository.withdrawals(1, UNDER_REVIEW)
  const answer = await askBriefly(orders, CONTENT_LIMIT).catch(logFailure)
  return answer ? !!answer.records?.length : known
}

/** Loads data that the form can do without. If the request fails, returns `known`, the data of the last request. */
async function loadOr<T>(known: T, ask: () => Promise<T>) {
  try {
    return await withRetries(ask)
  } catch (error) {
    logFailure(error)
    return known
  }
}

/** Loads the withdrawal methods with their limits, and the fees. */
export async function fetchCosts({ currency, isCrypto, purse }: WithdrawalSide) {
  const [cashConfigList, walletConfigFee] = await Promise.all([
    withRetries(() => WalletRepository.getCashConfigFiat(currency)),
    withRetries(() => WalletRepository.cashConfigFee(currency, isCrypto ? currency : null)),
  ])
  if (monthQuota(walletConfigFee, purse) === null) await purse.loadRates()
  return { cashConfigList, walletConfigFee }
}

/** Loads all data that a withdrawal form needs for its currency. */
export async function fetchTerms(side: WithdrawalSide, known: WithdrawalState) {
  const { currency, isCrypto, adjustEndTime: knownEnd } = side
  const [
    costs,
    hasWithdrawalInProgress,
    playerExchangeList,
    withdrawBankList,
    needKycForWithdraw,
    adjustEndTime,
  ] = await Promise.all([
    fetchCosts(side),
    hasOpenOrder(known.hasWithdrawalInProgress),
    loadOr(known.playerExchangeList, () => WalletRepository.listPlayerExchange(currency, isCrypto ? 1 : 2)),
    isCrypto ? null : loadOr(known.withdrawBankList, () => WalletRepository.postListExchangeBank(currency)),
    !isCrypto && asksIdentity(currency) && loadOr(known.needKycForWithdraw, isIdentityMissing),
    loadOr(knownEnd, async () => {
      const { cryptoEndTime, fiatEndTime } = await WalletRepository.getAdjustDetail()
      return isCrypto ? cryptoEndTime : fiatEndTime
    }),
  ])
  return {
    side: { ...costs, adjustEndTime },
    state: { hasWithdrawalInProgress, playerExchangeList, withdrawBankList, needKycForWithdraw },
  }
}
