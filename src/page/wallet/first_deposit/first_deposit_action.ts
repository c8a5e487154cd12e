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

/** Leads the player to the next step of the bonus: opens the deposit page or the casino, or claims the bonus. */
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
  // The bonus is the locked part of the player's balance. It is read now, because the claim below empties it.
  const locked = wallet.state.walletOf(currency)?.lockWallet
  let paid: { bonus?: Amount | null } | undefined
  const ending = await attempt({
    key: `finish ${taskPushId}`,
    send: () => BonusRepository.taskFinish(String(taskPushId)),
    async isDone(since) {
      paid = await BonusRepository.paidSince(since, { taskType: TaskType.firstDeposit, taskPushId })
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
  // The player may have claimed the bonus on another phone: reload the bonuses.
  void locator.find('BonusCenterController').requqestTaskList()
  wallet.getPlayerFirstChargeTask().catch(reportError)
}
