import { BonusTaskBean } from '@/api/bonus/bonus_beans'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { withRetries } from '@/network/with_retries'
import { kxErrorMessage } from '@/network/response'
import { Application } from '@/session/application'
import { FirstDepositDialog } from './first_deposit_dialog'
import { currentReward, type Task } from './reward_config'

function titleOf({ taskIdAndLanguageDetailListMap: texts }: Task) {
  const titles = Object.values(texts ?? {})[0]
  const own = titles?.findLast(({ language }) => language === Application.languageCode())
  return (own ?? titles?.[0])?.title ?? ''
}

/** Returns the first-deposit bonus. Reloads it if a push message about a balance has cleared the loaded data. */
async function currentTask(): Promise<Task> {
  const { firstDepositTask } = locator.find('WalletController').firstDeposit.state
  const isKnown = Object.keys(firstDepositTask).length > 0
  return isKnown
    ? firstDepositTask
    : await withRetries(() => BonusRepository.getPlayerFirstChargeRebateTask())
}

/** Opens the sheet about the first-deposit bonus, when the player taps a locked balance in the list of wallets. */
export async function showDepositDialog() {
  const below = navigator.top
  let firstDepositTask
  try {
    firstDepositTask = await currentTask()
  } catch (error) {
    return KxToastWidget.showError(kxErrorMessage(error))
  }
  if (navigator.top !== below) return
  const { config, rewardConfig, withdrawalBet } = currentReward(firstDepositTask) ?? {}
  if (!config?.status || !config.rewardCurrency) return
  const { taskId, taskPushId: id, rewardCurrency: currency } = config
  const task = new BonusTaskBean({ id, taskId, currency, rewardConfig, withdrawalBet })
  task.title = titleOf(firstDepositTask)
  await FirstDepositDialog.show(task, { isWalletType: true })
}
