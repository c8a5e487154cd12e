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

/** Gives up a bonus that is being played through, if the player means it. `gone` runs whenever it turns out to be. */
export async function cancelBonus(id: Id | null, gone: () => void) {
  if (!(await askToConfirm('bonus_cancel_bonus_tips'))) return
  const wallet = locator.find('WalletController')
  const taskId = String(id ?? 0)
  const refresh = () => {
    const tasks = locator.find('BonusCenterController').requqestTaskList()
    for (const load of [wallet.renewBalances(), wallet.getPlayerFirstChargeTask(), tasks])
      load.catch(reportError)
  }
  const ending = await attempt({
    key: `cancel bonus ${taskId}`,
    send: () => BonusRepository.cancelTask(taskId),
    isDone: async () => !(await isRunning(taskId)),
    onDone(isLate) {
      // It keeps the player from no game any longer.
      wallet.clearLockGameIds()
      gone()
      if (!isLate) return
      KxToastWidget.showSuccess('wallet_handle_success')
      refresh()
    },
  })
  if (ending !== 'dropped') refresh()
}
