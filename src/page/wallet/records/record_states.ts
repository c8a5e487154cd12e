import type { DepositRecords, WithdrawalRecords } from '@/api/wallet/wallet_records_entity'
import { PersonalColor } from '@/common/theme/personal_color'

const COMPLETE = { text: 'common_completed', color: PersonalColor.walletGreen } as const
const PROGRESS = { text: 'common_in_progress', color: PersonalColor.walletOrange } as const
export const FAIL = { text: 'common_failed', color: PersonalColor.walletRed } as const

// The server's status codes differ: "completed" is 1 for a deposit, but 2 for a withdrawal.

export const stateOfDeposit = ({ paymentStatus }: DepositRecords) =>
  paymentStatus === 1 ? COMPLETE : paymentStatus === 2 ? PROGRESS : FAIL

/** A withdrawal with an unknown status counts as in progress. */
export const stateOfWithdrawal = ({ auditStatus }: WithdrawalRecords) =>
  auditStatus === 2 ? COMPLETE : auditStatus === 3 ? FAIL : PROGRESS
