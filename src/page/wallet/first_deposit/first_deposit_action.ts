import { BonusRepository } from '@/api/bonus/bonus_repository'
import { TaskType } from '@/api/bonus/task_rules'
import type { Amount } from '@/common/amounts/decimal_text'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { attempt } from '@/network/attempt'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import { RootTab } from '@/page/root/root_tab'
import { watchPlace } from '@/session/session'
import { depositFor } from '../deposit/deposit_for'
import type { RewardConfig } from './reward_config'

/** Does what the bonus waits for: a deposit, play, or to be claimed. */
export async function firstDepositAction(config: RewardConfig) {
  const { status } = config
  if (status === 1) depositFor({ taskType: TaskType.firstDeposit })
  if (status === 2) {
    navigator.backUntil('/root')
    locator.find('RootController').switchTabTo(RootTab.casino)
  }
  if (status === 3) await claimFirstDeposit(config)
}

export async function claimFirstDeposit({
  taskPushId = 0,
  rewardCurrency: currency = '',
  rewardAmount,
}: RewardConfig) {
  const isStillHere = watchPlace()
  const wallet = locator.find('WalletController')
  // The balances may not have come yet.
  const locked = wallet.state.walletOf(currency)?.lockWallet
  let paid: { bonus?: Amount | null } | undefined
  const ending = await attempt({
    key: `finish ${taskPushId}`,
    send: () => BonusRepository.taskFinish(String(taskPushId)),
    async isDone(since) {
      paid = await BonusRepository.paidSince(since, { taskType: TaskType.firstDeposit })
      return !!paid
    },
    looksAfterYes: true,
    onDone() {
      BonusDialog.congratulate(
        paid ? paid.bonus : Number(locked) ? locked : rewardAmount,
        currency,
        isStillHere,
      )
      EventBusUtils.fire('finish-task')
      wallet.renewBalances().catch(reportError)
      wallet.getPlayerFirstChargeTask().catch(reportError)
    },
  })
  if (ending !== 'failed') return
  // Another phone of the player's may have been first.
  void locator.find('BonusCenterController').requqestTaskList()
  wallet.getPlayerFirstChargeTask().catch(reportError)
}
