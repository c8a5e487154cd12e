/*
 * Asks the player, cancels his bonus on the server, then unlocks the games and reloads the
 * balances, the bonus and the task list. If the answer to the cancellation gets lost, the server's
 * current bonus decides whether it succeeded.
 */
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { askToConfirm } from '@/common/dialogs/is_sure'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import type { Id } from '@/kernel/record'
import { attempt } from '@/network/attempt'
import { hasReward, type Task } from './reward_config'

const isRunning = async (id: string) =>
  hasReward((await BonusRepository.getPlayerFirstChargeRebateTask()) as Task, id)

/** Cancels a running bonus if the player confirms. `onCancelled` runs once the server has cancelled the bonus. */
export async function cancelBonus(id: Id | null, onCancelled: () => void) {
  if (!(await askToConfirm('bonus_cancel_bonus_tips'))) return
  const wallet = locator.find('WalletController')
  // This is the bonus's `taskPushId`: a reward with `taskId` 12 and `taskPushId` 77 is cancelled
  // as "77".
  const taskId = String(id ?? 0)
  const refresh = () => {
    const tasks = locator.find('BonusCenterController').requqestTaskList()
    for (const load of [wallet.renewBalances(), wallet.getPlayerFirstChargeTask(), tasks])
      load.catch(reportError)
  }
  const ending = await attempt({
    key: `cancel bonus ${taskId}`,
    send: () => BonusRepository.cancelTask(taskId),
    // Asks the server, not the stored state, which still holds the bonus until `onDone` clears it.
    isDone: async () => !(await isRunning(taskId)),
    onDone(isLate) {
      // A running bonus locks games. Unlock them now.
      wallet.clearLockGameIds()
      onCancelled()
      if (!isLate) return
      KxToastWidget.showSuccess('wallet_handle_success')
      refresh()
    },
  })
  if (ending !== 'dropped') refresh()
}
