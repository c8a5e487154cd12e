import { BonusRepository } from '@/api/bonus/bonus_repository'
import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import type { Id } from '@/kernel/record'
import { kxErrorMessage } from '@/network/response'
import { whileHere } from '@/session/session'

function isSure() {
  const question = KxDialogWidget.showDialog(
    'bonus_cancel_bonus_tips',
    'common_tip',
    KxDialogType.typeDefault,
    {
      leftBtnString: 'common_no',
      rightBtnString: 'common_yes',
      cancelTap: () => question.layer.close(),
      confirmTap: () => question.layer.close(true),
    },
  )
  return question
}

/** Gives up a bonus that is being played through, if the player means it. Tells whether they do. */
export async function cancelBonus(id: Id | null) {
  if (!(await isSure())) return false
  const hasLeft = whileHere()
  const wallet = locator.find('WalletController')
  try {
    await BonusRepository.cancelTask(String(id ?? 0))
    if (hasLeft()) return false
    // It keeps the player from no game any longer.
    wallet.clearLockGameIds()
  } catch (error) {
    if (hasLeft()) return false
    KxToastWidget.showError(kxErrorMessage(error))
  }
  const tasks = locator.find('BonusCenterController').requqestTaskList()
  for (const load of [wallet.getWalletInfo(), wallet.getPlayerFirstChargeTask(), tasks])
    load.catch(reportError)
  return true
}
