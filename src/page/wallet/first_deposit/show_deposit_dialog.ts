import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { Application } from '@/session/application'
import { currentReward, type Task } from './reward_config'

function titleOf({ taskIdAndLanguageDetailListMap: texts }: Task) {
  const titles = Object.values(texts ?? {})[0]
  const own = titles?.findLast(({ language }) => language === Application.languageCode())
  return (own ?? titles?.[0])?.title ?? ''
}

/** Tells what the first-deposit bonus offers, and what still locks it. */
export function showDepositDialog() {
  const { firstDepositTask: task } = locator.find('WalletController').firstDeposit.state
  const reward = currentReward(task)
  if (!reward) return
  navigator.sheet(() => import('../widget/first_deposit_overview.vue'), { title: titleOf(task), ...reward })
}
