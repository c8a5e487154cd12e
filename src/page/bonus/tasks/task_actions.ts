import { reactive } from 'vue'
import type { BonusTaskBean } from '@/api/bonus/bonus_beans'
import { BonusReportEvent } from '@/api/bonus/bonus_report_event'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { amountOf, statusOf, TaskStatus, TaskType } from '@/api/bonus/task_rules'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import type { Id } from '@/kernel/record'
import { kxErrorMessage } from '@/network/response'
import { firstDepositAction } from '@/page/wallet/first_deposit/first_deposit_action'
import { session, whileHere } from '@/session/session'
import { BonusDialog } from '../bonus_dialog'
import { claimReward, isClaiming } from '../claims'
import { claimFreeSpin } from './free_spin'

/** The tasks whose buttons are at work. */
const busy = reactive(new Set<Id | null>())

export const isBusy = ({ id, rewardDetailIdList }: BonusTaskBean) =>
  busy.has(id) || isClaiming(rewardDetailIdList)

async function once(task: BonusTaskBean, work: (task: BonusTaskBean) => unknown) {
  if (isBusy(task)) return
  const hasLeft = whileHere()
  busy.add(task.id)
  try {
    await work(task)
  } catch (error) {
    if (!hasLeft()) KxToastWidget.showError(kxErrorMessage(error))
  } finally {
    busy.delete(task.id)
  }
}

/** Does what the button of a card promises. */
export async function act(task: BonusTaskBean) {
  const isWheel = task.taskType === TaskType.freeSpin
  if (!session.isLoggedIn) return void navigator.toNamed(isWheel ? '/turntable' : '/login')
  locator.find('BonusCenterController').viewActivityTask(task)
  // The first deposit keeps a state of its own.
  if (task.taskType === TaskType.firstDeposit) await once(task, goOnWithFirstDeposit)
  else if (statusOf(task) !== TaskStatus.claimable && !(isWheel && task.rewardDetailIdList?.length))
    await once(task, pursue)
  else if (task.taskType === TaskType.lossRescue) chooseRescue(task)
  else await once(task, claim)
}

export const goOnWithFirstDeposit = (task: BonusTaskBean) =>
  firstDepositAction({
    status: statusOf(task),
    taskPushId: task.id ?? 0,
    rewardCurrency: task.config?.rewardCurrency ?? task.currency ?? '',
  })

/** Leads to where the task is done. */
function pursue(task: BonusTaskBean) {
  if (task.taskType === TaskType.freeSpin) return void navigator.toNamed('/turntable')
  if (task.taskType === TaskType.download) return KxToastWidget.showError('不能领取')
  if (statusOf(task) !== TaskStatus.running) return
  if (task.taskType === TaskType.singleDeposit) return depositFor(task)
  navigator.toNamed(task.taskType === TaskType.vip ? '/vip_page' : '/accountverify')
}

/** The deposit page then selects the offer that belongs to the task. */
async function depositFor({ taskId }: BonusTaskBean) {
  await KxSharedPrefsUtil.setInt('bonus_taskId', Number(taskId ?? 0))
  navigator.toNamed('/wallet')
}

async function claim(task: BonusTaskBean) {
  const { taskType, currency, config } = task
  const rewardIds = task.rewardDetailIdList ?? []
  const isPartOfDeposit = taskType === TaskType.singleDeposit && config?.rewardType === 2
  if (taskType === TaskType.freeSpin) await claimFreeSpin(rewardIds)
  else
    await claimReward(rewardIds, {
      taskType: taskType!,
      currency: currency ?? '',
      bonus: isPartOfDeposit ? undefined : amountOf(task),
    })
  BonusReportEvent.bonusGotoClickCount(task)
}

/** A small amount now, or a larger one with a deposit. */
function chooseRescue(task: BonusTaskBean) {
  BonusDialog.popLuckDialog(
    task.config!,
    () => once(task, claim),
    () =>
      once(task, async () => {
        const hasLeft = whileHere()
        await BonusRepository.luckCompensationReceiveCheck()
        if (!hasLeft()) await depositFor(task)
      }),
  )
}
