import { BonusRepository } from '@/api/bonus/bonus_repository'
import { TaskType } from '@/api/bonus/task_rules'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { place } from '@/network/orders'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import { RootTab } from '@/page/root/root_tab'
import type { RewardConfig } from './reward_config'

/** Does what the bonus waits for: a deposit, play, or to be claimed. */
export async function firstDepositAction(config: RewardConfig) {
  const { status } = config
  if (status === 1) navigator.toNamed('/wallet')
  if (status === 2) {
    navigator.backUntil('/root')
    locator.find('RootController').switchTabTo(RootTab.casino)
  }
  if (status === 3) await claim(config)
}

async function claim({ taskPushId = 0, rewardCurrency: currency = '', rewardAmount }: RewardConfig) {
  const wallet = locator.find('WalletController')
  // The balances may not have come yet.
  const locked = wallet.state.walletOf(currency)?.lockWallet
  const bonus = Number(locked) ? locked! : rewardAmount || undefined
  const ending = await place({
    wish: `finish ${taskPushId}`,
    repeats: 'once',
    send: () => BonusRepository.taskFinish(String(taskPushId)),
    look: async () =>
      (await BonusRepository.latestLike({ taskType: TaskType.firstDeposit, currency, bonus })).map((one) => ({
        ...one,
        result: undefined,
      })),
    done() {
      if (bonus) void BonusDialog.getBonusDialog(String(bonus), currency)
      else KxToastWidget.showSuccess('wallet_handle_success')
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
