import { reactive } from 'vue'
import type { BonusTaskBean } from '@/api/bonus/bonus_beans'
import { BonusReportEvent } from '@/api/bonus/bonus_report_event'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { amountOf, statusOf, TaskStatus, TaskType } from '@/api/bonus/task_rules'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import type { Id } from '@/kernel/record'
import { kxErrorMessage } from '@/network/response'
import { depositFor } from '@/page/wallet/deposit/deposit_for'
import { session, watchPlayer, watchPlace } from '@/session/session'
import { BonusDialog } from '../bonus_dialog'
import { claimReward, isClaiming } from '../claims'
import { claimFreeSpin } from './free_spin'
import { cardOf } from './task_card'

/** The tasks whose buttons the player has tapped, until the action has ended. */
const busy = reactive(new Set<Id | null>())

export const isBusy = ({ id, rewardDetailIdList }: BonusTaskBean) =>
  busy.has(id) || isClaiming(rewardDetailIdList)

async function once(task: BonusTaskBean, work: (task: BonusTaskBean) => unknown) {
  if (isBusy(task)) return
  const isSamePlayer = watchPlayer()
  busy.add(task.id)
  try {
    await work(task)
  } catch (error) {
    if (isSamePlayer()) KxToastWidget.showError(kxErrorMessage(error))
  } finally {
    busy.delete(task.id)
  }
}

/** Runs the action of a task's button: claims its reward, or opens the page where the player can earn it. */
export async function act(task: BonusTaskBean) {
  const { taskType } = task
  const isWheel = taskType === TaskType.freeSpin
  if (!session.isLoggedIn) return void navigator.toNamed(isWheel ? '/turntable' : '/login')
  locator.find('BonusCenterController').viewActivityTask(task)
  const hasReward = isWheel
    ? !!task.rewardDetailIdList?.length
    : taskType !== TaskType.firstDeposit && statusOf(task) === TaskStatus.claimable
  if (!hasReward) await once(task, () => cardOf(task).pursue?.())
  else if (taskType === TaskType.lossRescue) chooseRescue(task)
  else await once(task, claim)
}

async function claim(task: BonusTaskBean) {
  const { id, taskType, currency } = task
  const rewardIds = task.rewardDetailIdList ?? []
  if (taskType === TaskType.freeSpin) await claimFreeSpin(rewardIds)
  else
    await claimReward(rewardIds, {
      taskType: taskType!,
      taskPushId: id,
      currency: currency ?? '',
      // The card of a deposit shows only the highest possible bonus, so the paid amount is read from the records.
      bonus: taskType === TaskType.singleDeposit ? undefined : amountOf(task),
    })
  BonusReportEvent.bonusGotoClickCount(task)
}

/** Lets the player choose: a small amount now, or a larger one with a deposit. */
function chooseRescue(task: BonusTaskBean) {
  BonusDialog.popLuckDialog(
    task.config!,
    () => once(task, claim),
    () =>
      once(task, async () => {
        const isStillHere = watchPlace()
        await BonusRepository.luckCompensationReceiveCheck()
        if (isStillHere()) depositFor({ taskType: TaskType.lossRescue, taskId: task.taskId })
      }),
  )
}
