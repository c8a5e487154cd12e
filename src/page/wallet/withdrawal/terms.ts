import { UserRepository } from '@/api/account/user_repository'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { dataFrom } from '@/network/call_api'
import { withRetries } from '@/network/with_retries'
import { asksIdentity } from '../identity_check'
import { logFailure } from '../log_failure'
import { monthQuota, type WithdrawalSide } from './withdrawal_side'
import type { WithdrawalState } from './withdrawal_state'

/** Whether the player has yet to hand in the level-1 identity check. */
async function isIdentityMissing() {
  const { auditStatus } = dataFrom(await UserRepository.getKYCINFOByLevel(1), {}) as { auditStatus?: number }
  return auditStatus !== 0 && auditStatus !== 1
}

/** Nobody is held up by what the form can do without. Where it can't tell, it goes by what was known before. */
async function orKnown<T>(known: T, ask: () => Promise<T>) {
  try {
    return await withRetries(ask)
  } catch (error) {
    logFailure(error)
    return known
  }
}

/** What can be withdrawn, and what that costs. */
export async function fetchCosts({ currency, isCrypto, purse }: WithdrawalSide) {
  const [cashConfigList, walletConfigFee] = await Promise.all([
    withRetries(() => WalletRepository.getCashConfigFiat(currency)),
    withRetries(() => WalletRepository.cashConfigFee(currency, isCrypto ? currency : null)),
  ])
  if (monthQuota(walletConfigFee, purse) === null) await purse.loadRates()
  return { cashConfigList, walletConfigFee }
}

/** All that a withdrawal form needs to know about its currency. */
export async function fetchTerms(side: WithdrawalSide, known: WithdrawalState) {
  const { currency, isCrypto, adjustEndTime: knownEnd } = side
  const [costs, playerExchangeList, withdrawBankList, needKycForWithdraw, adjustEndTime] = await Promise.all([
    fetchCosts(side),
    orKnown(known.playerExchangeList, () => WalletRepository.listPlayerExchange(currency, isCrypto ? 1 : 2)),
    isCrypto ? null : orKnown(known.withdrawBankList, () => WalletRepository.postListExchangeBank(currency)),
    !isCrypto && asksIdentity(currency) && orKnown(known.needKycForWithdraw, isIdentityMissing),
    orKnown(knownEnd, async () => {
      const { cryptoEndTime, fiatEndTime } = await WalletRepository.getAdjustDetail()
      return isCrypto ? cryptoEndTime : fiatEndTime
    }),
  ])
  return {
    side: { ...costs, adjustEndTime },
    state: { playerExchangeList, withdrawBankList, needKycForWithdraw },
  }
}
