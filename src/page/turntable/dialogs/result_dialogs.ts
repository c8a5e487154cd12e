import type { TurntableInfo } from '@/api/turntable/turntable_info'
import type { Paid } from '@/api/turntable/turntable_repository'
import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator, type Opened } from '@/kernel/navigator'
import { w } from '@/kernel/screen'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import type { TextKey } from '@/translation/message'

const FIRM = { dismissible: false, mayGoBack: () => false }
const OK = { rightBtnString: 'common_ok_text' } as const

/** An amount has been paid out; gives true when it was closed with OK. Who has gone on meanwhile reads it in passing. */
export async function showPrizeSuccess(paid: Paid, isStillHere: () => boolean) {
  if (isStillHere()) return navigator.dialog(() => import('./prize_success_dialog.vue'), { ...paid }, FIRM)
  BonusDialog.congratulate(paid.amount, paid.currency, isStillHere)
}

type Deposit = Pick<TurntableInfo, 'endTimestamp' | 'bonusAmount' | 'firstRechargeRatio' | 'rewardCurrency'>

/** There is enough to cash out, but that takes a deposit first. */
export const showFirstDeposit = ({
  endTimestamp,
  bonusAmount,
  firstRechargeRatio,
  rewardCurrency,
}: Deposit) =>
  navigator.dialog(
    () => import('./prize_to_deposit_dialog.vue'),
    { endTimestamp, bonusAmount, firstRechargeRatio, rewardCurrency },
    FIRM,
  )

/** The player has cashed out lately; `end` is when he can again, in milliseconds since the epoch. */
export function showBonusTimeOut(end: number) {
  const dialog = KxDialogWidget.showDialog(
    () => import('./bonus_time_out.vue'),
    'freeSpin_multiple_exceed',
    KxDialogType.typeSingle,
    { ...OK, contentProps: { end }, contentPadding: '0', confirmTap: () => dialog.layer.close() },
  )
  return dialog
}

/** The player has cashed out lately; the refusal's message is when he can again. */
const TOO_EARLY = 10200016

/** Why a cash-out has failed. */
export function tellRefusal(error: unknown) {
  const end = error instanceof NotSuccessException && error.code === TOO_EARLY && Number(error.message)
  if (end) showBonusTimeOut(end)
  else KxToastWidget.showError(kxErrorMessage(error))
}

/** There is no wheel at the moment; gives true when it was closed with OK. */
export function showHasEnded(title: TextKey, content: TextKey) {
  const dialog = KxDialogWidget.showDialog(content, title, KxDialogType.typeSingle, {
    ...OK,
    padding: `${w(24)}px`,
    confirmTap: () => dialog.layer.close(true),
  }) as Opened<boolean>
  return dialog
}

/** What was won in this round is gone, and the next one has begun. */
export const showRoundIsOver = () => showHasEnded('spins_tip_type_1_title', 'spins_tip_type_1_content')
