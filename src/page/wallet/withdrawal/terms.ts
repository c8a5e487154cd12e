import { UserRepository } from '@/api/account/user_repository'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { insist } from '@/network/insist'
import { asksIdentity } from '../identity_check'
import { logFailure } from '../log_failure'
import type { WithdrawalSide } from './withdrawal_side'
import type { WithdrawalState } from './withdrawal_state'

/** Whether the player has yet to hand in the level-1 identity check. */
async function isIdentityMissing() {
  const { data } = await UserRepository.getKYCINFOByLevel(1)
  const { auditStatus } = (data.data ?? {}) as { auditStatus?: number }
  return auditStatus !== 0 && auditStatus !== 1
}

/** Nobody is held up by what the form can do without. Where it can't tell, it goes by what was known before. */
async function orKnown<T>(known: T, ask: () => Promise<T>) {
  try {
    return await insist(ask)
  } catch (error) {
    logFailure(error)
    return known
  }
}

/** All that a withdrawal form needs to know about its currency. */
export async function fetchTerms(
  { currency, isCrypto, adjustEndTime: knownEnd }: WithdrawalSide,
  known: WithdrawalState,
) {
  const [
    cashConfigList,
    walletConfigFee,
    playerExchangeList,
    withdrawBankList,
    needKycForWithdraw,
    adjustEndTime,
  ] = await Promise.all([
    insist(() => WalletRepository.getCashConfigFiat(currency)),
    insist(() => WalletRepository.cashConfigFee(currency, isCrypto ? currency : null)),
    orKnown(known.playerExchangeList, () => WalletRepository.listPlayerExchange(currency, isCrypto ? 1 : 2)),
    isCrypto ? null : orKnown(known.withdrawBankList, () => WalletRepository.postListExchangeBank(currency)),
    !isCrypto && asksIdentity(currency) && orKnown(known.needKycForWithdraw, isIdentityMissing),
    orKnown(knownEnd, async () => {
      const { cryptoEndTime, fiatEndTime } = await WalletRepository.getAdjustDetail()
      return isCrypto ? cryptoEndTime : fiatEndTime
    }),
  ])
  const side = { cashConfigList, walletConfigFee, adjustEndTime }
  return { side, state: { playerExchangeList, withdrawBankList, needKycForWithdraw } }
}
