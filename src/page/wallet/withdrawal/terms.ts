import { UserRepository } from '@/api/account/user_repository'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { type ListPlayerExchange, WalletAdjustBean } from '@/api/wallet/withdraw_bean'
import { logger, LogLevel } from '@/kernel/logger'
import { asksIdentity } from '../identity_check'

/** Whether the player has yet to hand in the level-1 identity check. Without an answer nobody is held up. */
async function isIdentityMissing() {
  const { data } = await UserRepository.getKYCINFOByLevel(1)
  const { auditStatus } = (data.data ?? {}) as { auditStatus?: number }
  return auditStatus !== 0 && auditStatus !== 1
}

const orElse =
  <T>(value: T) =>
  (error: unknown) => {
    logger.log(LogLevel.w, `Withdrawal terms: ${String(error)}`)
    return value
  }

/** All that a withdrawal form needs to know about a currency. `known` are the accounts that were used before. */
export async function fetchTerms(currency: string, isCrypto: boolean, known: ListPlayerExchange[]) {
  const [cashConfigList, walletConfigFee, playerExchangeList, withdrawBankList, needKycForWithdraw, adjust] =
    await Promise.all([
      WalletRepository.getCashConfigFiat(currency),
      WalletRepository.cashConfigFee(currency, isCrypto ? currency : null),
      WalletRepository.listPlayerExchange(currency, isCrypto ? 1 : 2).catch(orElse(known)),
      isCrypto ? [] : WalletRepository.postListExchangeBank(currency).catch(orElse([])),
      !isCrypto && asksIdentity(currency) && isIdentityMissing().catch(orElse(false)),
      WalletRepository.getAdjustDetail().catch(orElse(new WalletAdjustBean())),
    ])
  const adjustEndTime = isCrypto ? adjust.cryptoEndTime : adjust.fiatEndTime
  const side = { cashConfigList, walletConfigFee, adjustEndTime }
  return { side, state: { playerExchangeList, withdrawBankList, needKycForWithdraw } }
}
