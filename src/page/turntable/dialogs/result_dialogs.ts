import type { TurntableInfo } from '@/api/turntable/turntable_info'
import type { Paid } from '@/api/turntable/turntable_repository'
import { plainPrizeText } from '@/common/amounts/prize_text'
import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator, type Opened } from '@/kernel/navigator'
import { w } from '@/kernel/screen'
import { AnswerCode } from '@/network/answer_code'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import type { TextKey } from '@/translation/message'

const FIRM = { dismissible: false, mayGoBack: () => false }
const OK = { rightBtnString: 'common_ok_text' } as const

/** Shows a paid-out amount: in a dialog, which resolves to `true` for "OK", or as a toast if the player has left. */
export async function showPrizeSuccess(paid: Paid, isStillHere: () => boolean) {
  if (isStillHere()) return navigator.dialog(() => import('./prize_success_dialog.vue'), { ...paid }, FIRM)
  BonusDialog.congratulate(paid.amount, paid.currency, isStillHere, plainPrizeText)
}

type Deposit = Pick<TurntableInfo, 'endTimestamp' | 'bonusAmount' | 'firstRechargeRatio' | 'rewardCurrency'>

/** Tells the player that he must make a deposit before he can cash out. */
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

/** Tells the player that he can't cash out again before `end`, a time in milliseconds since the epoch. */
export function showBonusTimeOut(end: number) {
  const dialog = KxDialogWidget.showDialog(
    () => import('./bonus_time_out.vue'),
    'freeSpin_multiple_exceed',
    KxDialogType.typeSingle,
    { ...OK, contentProps: { end }, contentPadding: '0', confirmTap: () => dialog.layer.close() },
  )
  return dialog
}

/** Shows the player why a cash-out has failed. */
export function showCashOutError(error: unknown) {
  const end =
    error instanceof NotSuccessException && error.code === AnswerCode.cashOutTooEarly && Number(error.message)
  if (end) showBonusTimeOut(end)
  else KxToastWidget.showError(kxErrorMessage(error))
}

/** Tells the player that there is no prize wheel now. The dialog resolves to `true` if it is closed with "OK". */
export function showHasEnded(title: TextKey, content: TextKey) {
  const dialog = KxDialogWidget.showDialog(content, title, KxDialogType.typeSingle, {
    ...OK,
    padding: `${w(24)}px`,
    confirmTap: () => dialog.layer.close(true),
  }) as Opened<boolean>
  return dialog
}

/** Tells the player that his round of the prize wheel is over, its winnings are lost, and a new round has begun. */
export const showRoundIsOver = () => showHasEnded('spins_tip_type_1_title', 'spins_tip_type_1_content')
