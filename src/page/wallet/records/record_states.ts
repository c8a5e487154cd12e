import type { DepositRecords, WithdrawalRecords } from '@/api/wallet/wallet_records_entity'
import { PersonalColor } from '@/common/theme/personal_color'

const COMPLETE = { text: 'common_completed', color: PersonalColor.walletGreen } as const
const PROGRESS = { text: 'common_in_progress', color: PersonalColor.walletOrange } as const
export const FAIL = { text: 'common_failed', color: PersonalColor.walletRed } as const

// Deposits and withdrawals number their states differently.

export const stateOfDeposit = ({ paymentStatus }: DepositRecords) =>
  paymentStatus === 1 ? COMPLETE : paymentStatus === 2 ? PROGRESS : FAIL

/** One without a known state has just been taken on. */
export const stateOfWithdrawal = ({ auditStatus }: WithdrawalRecords) =>
  auditStatus === 2 ? COMPLETE : auditStatus === 3 ? FAIL : PROGRESS
