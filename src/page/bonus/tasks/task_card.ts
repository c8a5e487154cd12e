import type { BonusTaskBean } from '@/api/bonus/bonus_beans'
import { BonusReportEvent } from '@/api/bonus/bonus_report_event'
import type { TaskConfig } from '@/api/bonus/task_config'
import { statusOf, TaskStatus, TaskType } from '@/api/bonus/task_rules'
import type { Amount } from '@/common/amounts/decimal_text'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { monthDay } from '@/common/dates/date_texts'
import { serverDay } from '@/common/dates/server_days'
import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { serverNow } from '@/kernel/server_time'
import { depositFor } from '@/page/wallet/deposit/deposit_for'
import { LossRescueBottomSheet } from '@/page/wallet/deposit/loss_rescue/loss_rescue_bottom_sheet'
import { firstDepositAction } from '@/page/wallet/first_deposit/first_deposit_action'
import { FirstDepositDialog } from '@/page/wallet/first_deposit/first_deposit_dialog'
import { type TextKey, tr, trNamed } from '@/translation/message'

/** The texts and buttons on the card of a bonus task. */
export interface TaskCard {
  picture: string
  title: string
  /** The reward for the task. */
  amount?: string
  /** The amount isn't final yet. */
  isPending?: boolean
  /** The currency of the amount. Its icon is shown beside it. */
  currency?: string | null
  /** A text that is shown if there is no amount. */
  note?: string
  /** Shows a countdown to the beginning or end of the task. */
  isTimed?: boolean
  /** The text on the button. Without it, the card has no button. */
  button?: TextKey
  /** What the button does while there is no reward to claim; `null` for nothing. */
  pursue: (() => void | Promise<void>) | null
  /** Opens more information. Without this function, the card has no question mark. */
  explain?: () => unknown
}

type Facts = BonusTaskBean & { config: TaskConfig }
const { waiting, running, claimable } = TaskStatus

const symbolOf = ({ currency }: BonusTaskBean) => KxMoneyTip.currency(currency ?? '')
const inMoney = ({ currency }: BonusTaskBean, amount: Amount | null) =>
  WalletCurrency.amountByType(amount || 0, currency ?? '', { showLegalType: false })
const worth = (task: BonusTaskBean, amount: Amount | null) =>
  `${symbolOf(task)} ${inMoney(task, amount)}`.trim()

const whileRunning = (task: Facts, go: () => void | Promise<void>) => (statusOf(task) === running ? go : null)

/** The card for verifying an email address or phone number. The player does that on another page. */
const verification =
  (picture: string, title: 'common_bind_email' | 'common_bind_phone') =>
  (task: Facts): TaskCard => ({
    picture,
    title: tr(title),
    amount: worth(task, task.config.bonus),
    button: statusOf(task) === claimable ? 'common_claim' : 'common_view',
    pursue: whileRunning(task, () => void navigator.toNamed('/accountverify')),
  })

function cashback(task: Facts): TaskCard {
  const { bonus, bonusDate } = task.config
  const status = statusOf(task)
  const day = serverDay(bonusDate || task.startTimeLong || serverNow())
  return {
    picture: 'icon_bonus_daily_cashback',
    title:
      status === claimable
        ? trNamed('bonus_cashback_of', { day: monthDay(day) })
        : tr('bonus_daily_cashback'),
    amount: bonus ? symbolOf(task) + inMoney(task, bonus) : undefined,
    isPending: status === running,
    isTimed: status !== running || !!bonus,
    button: status === running ? undefined : status === waiting ? 'bonus_starts_in' : 'common_claim',
    pursue: null,
    explain() {
      KxDialogWidget.showDialog(
        () => import('../cashback/bonus_cashback_dialog.vue'),
        'bonus_cash_detail',
        KxDialogType.typeNoneBtn,
        { contentProps: { day } },
      )
      BonusReportEvent.bonusInfoClickCount(task)
    },
  }
}

/** Returns "Up to" with an amount. Keeps their order in languages that are written from right to left. */
const upTo = (amount: string) => `\u2068${trNamed('bonus_up_to', { amount: `\u2066${amount}\u2069` })}\u2069`

function singleDeposit(task: Facts): TaskCard {
  const { rewardType, maxRatio, maxBonus } = task.config
  const status = statusOf(task)
  const isRatio = rewardType === 2
  return {
    picture: 'icon_bonus_first_deposit_bonus',
    title: task.title,
    amount:
      status === waiting
        ? tr('bonus_up_to_unknown')
        : upTo(isRatio ? `${maxRatio ?? 0}%` : worth(task, maxBonus)),
    isTimed: true,
    button: status === waiting ? 'bonus_starts_in' : status === running ? 'common_deposit' : 'common_claim',
    pursue: whileRunning(task, () =>
      depositFor({ taskType: TaskType.singleDeposit, taskId: task.taskId, mayLackCard: !isRatio }),
    ),
  }
}

function freeSpin({ title, config, rewardDetailIdList }: Facts): TaskCard {
  const { rewardCurrency, bonusAmount, count } = config
  const isWon = !!rewardDetailIdList?.length
  return {
    picture: '../turntable/turntable_icon_rotation_bouns',
    title,
    currency: rewardCurrency,
    amount: isWon ? WalletCurrency.amountByType(bonusAmount || 0, rewardCurrency ?? '') : undefined,
    note: isWon ? undefined : tr('freeSpin_multiple_spinTimes').replace('%s', () => count ?? '0'),
    button: isWon ? 'common_claim' : 'user_spin',
    pursue: () => void navigator.toNamed('/turntable'),
  }
}

const FIRST_DEPOSIT_BUTTONS = {
  [waiting]: 'common_deposit',
  [running]: 'common_play',
  [claimable]: 'common_claim',
} as const

/** The card of the first-deposit bonus, which the player must unlock by playing. */
function firstDeposit(task: Facts): TaskCard {
  const { rewardCurrency, rewardAmount, isLock } = task.config
  const status = statusOf(task)
  const pursue = () =>
    firstDepositAction({
      status,
      taskPushId: task.id ?? 0,
      rewardCurrency: rewardCurrency ?? task.currency ?? '',
      rewardAmount,
    })
  return {
    picture: 'deposit_first',
    title: task.title,
    isTimed: true,
    button: FIRST_DEPOSIT_BUTTONS[status],
    pursue,
    explain: isLock ? () => FirstDepositDialog.show(task) : undefined,
  }
}

const CARDS: Record<TaskType, (task: Facts) => TaskCard> = {
  [TaskType.vip]: (task) => ({
    picture: 'icon_bonus_vip_level',
    title: trNamed('bonus_vip_level', { level: task.config.vipLevel ?? '' }),
    amount: worth(task, task.config.bonus),
    button: statusOf(task) === claimable ? 'common_claim' : 'common_view',
    pursue: whileRunning(task, () => void navigator.toNamed('/vip_page')),
  }),
  [TaskType.cashback]: cashback,
  [TaskType.singleDeposit]: singleDeposit,
  [TaskType.firstDeposit]: firstDeposit,
  [TaskType.download]: (task) => ({
    picture: 'icon_bonus_download',
    title: task.title,
    amount: worth(task, task.config.bonusAmount),
    isTimed: true,
    button: 'common_claim',
    pursue: () => KxToastWidget.showError('bonus_not_claimable'),
  }),
  [TaskType.lossRescue]: (task) => {
    const isOffered = statusOf(task) === claimable
    return {
      picture: 'icon_bonus_lucky_compensation',
      title: task.title,
      amount: isOffered ? worth(task, task.config.freeBonus) : undefined,
      isTimed: isOffered,
      button: isOffered ? 'common_claim' : undefined,
      pursue: null,
      explain: () => LossRescueBottomSheet.showLossBottomSheet(task),
    }
  },
  [TaskType.freeSpin]: freeSpin,
  [TaskType.bindPhone]: verification('icon_bonus_bind_phone', 'common_bind_phone'),
  [TaskType.bindEmail]: verification('icon_bonus_bind_email', 'common_bind_email'),
}

/** The card of a task. Some types of tasks have none: see `hasCard()`. */
export const cardOf = (task: BonusTaskBean): TaskCard => ({
  currency: task.currency,
  ...CARDS[task.taskType as TaskType](task as Facts),
})
