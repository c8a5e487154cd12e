import { BonusRepository } from '@/api/bonus/bonus_repository'
import { TaskType } from '@/api/bonus/task_rules'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { place } from '@/network/orders'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import { RootTab } from '@/page/root/root_tab'
import type { RewardConfig } from './reward_config'

/** Does what the bonus waits for: a deposit, play, or to be claimed. */
export async function firstDepositAction({ status, taskPushId = 0, rewardCurrency = '' }: RewardConfig) {
  if (status === 1) navigator.toNamed('/wallet')
  if (status === 2) {
    navigator.backUntil('/root')
    locator.find('RootController').switchTabTo(RootTab.casino)
  }
  if (status === 3) await claim(String(taskPushId), rewardCurrency)
}

async function claim(taskPushId: string, currency: string) {
  const wallet = locator.find('WalletController')
  const locked = wallet.state.walletOf(currency)?.lockWallet ?? '0'
  const ending = await place({
    wish: `finish ${taskPushId}`,
    isTakenOnce: true,
    send: () => BonusRepository.taskFinish(taskPushId),
    look: async () =>
      (await BonusRepository.latestLike({ taskType: TaskType.firstDeposit, currency, bonus: locked })).map(
        (one) => ({ ...one, result: undefined }),
      ),
    done() {
      void BonusDialog.getBonusDialog(locked, currency)
      EventBusUtils.fire('finish-task')
      wallet.getWalletInfo().catch(reportError)
      wallet.getPlayerFirstChargeTask().catch(reportError)
    },
  })
  if (ending !== 'refused') return
  // Another phone of the player's may have been first.
  void locator.find('BonusCenterController').requqestTaskList()
  wallet.getPlayerFirstChargeTask().catch(reportError)
}
