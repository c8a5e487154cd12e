import { BonusRepository } from '@/api/bonus/bonus_repository'
import { TaskType } from '@/api/bonus/task_rules'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { single } from '@/kernel/requests'
import { outcomeOf } from '@/network/outcome_of'
import { kxErrorMessage } from '@/network/response'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import { whileHere } from '@/session/session'
import type { RewardConfig } from './reward_config'

const claiming = single()

/** Does what the bonus waits for: a deposit, play, or to be claimed. */
export async function firstDepositAction({ status, taskPushId = 0, rewardCurrency = '' }: RewardConfig) {
  if (status === 1) navigator.toNamed('/wallet')
  if (status === 2) {
    navigator.backUntil('/root')
    locator.find('RootController').switchTabTo(0)
  }
  if (status === 3) await claiming(() => claim(String(taskPushId), rewardCurrency))
}

async function claim(taskPushId: string, currency: string) {
  const hasLeft = whileHere()
  const wallet = locator.find('WalletController')
  const locked = wallet.state.walletOf(currency)?.lockWallet ?? '0'
  const sent = Date.now()
  const like = { taskType: TaskType.firstDeposit, currency, bonus: locked }
  try {
    await outcomeOf(
      () => BonusRepository.taskFinish(taskPushId).then(() => true),
      async () => !!(await BonusRepository.received(taskPushId, sent, like)),
    )
  } catch (error) {
    if (!hasLeft()) KxToastWidget.showError(kxErrorMessage(error))
    return
  }
  if (hasLeft()) return
  void BonusDialog.getBonusDialog(locked, currency)
  EventBusUtils.fire('finish-task')
  wallet.getWalletInfo().catch(reportError)
  wallet.getPlayerFirstChargeTask().catch(reportError)
}
