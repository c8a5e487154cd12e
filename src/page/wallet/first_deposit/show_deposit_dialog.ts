import { BonusTaskBean } from '@/api/bonus/bonus_beans'
import { locator } from '@/kernel/locator'
import { Application } from '@/session/application'
import { firstDepositAction } from './first_deposit_action'
import { FirstDepositDialog } from './first_deposit_dialog'
import { currentReward, type Task } from './reward_config'

function titleOf({ taskIdAndLanguageDetailListMap: texts }: Task) {
  const titles = Object.values(texts ?? {})[0]
  const own = titles?.findLast(({ language }) => language === Application.languageCode())
  return (own ?? titles?.[0])?.title ?? ''
}

/** From the pop-up of wallets: tells what the first-deposit bonus offers, and what still locks it. */
export async function showDepositDialog() {
  const { firstDepositTask } = locator.find('WalletController').firstDeposit.state
  const { config, rewardConfig, withdrawalBet } = currentReward(firstDepositTask) ?? {}
  if (!config?.status || !config.rewardCurrency) return
  const { taskId, taskPushId: id, rewardCurrency: currency } = config
  const task = new BonusTaskBean({ id, taskId, currency, rewardConfig, withdrawalBet })
  task.title = titleOf(firstDepositTask)
  await FirstDepositDialog.show(task, () => firstDepositAction(config), { isWalletType: true })
}
