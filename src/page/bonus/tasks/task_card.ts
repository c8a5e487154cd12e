import type { BonusTaskBean } from '@/api/bonus/bonus_beans'
import type { TaskConfig } from '@/api/bonus/task_config'
import { statusOf, TaskStatus, TaskType } from '@/api/bonus/task_rules'
import type { Amount } from '@/common/amounts/decimal_text'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { padded } from '@/common/dates/date_texts'
import { type TextKey, tr } from '@/translation/message'

/** What the card of a task says. */
export interface TaskCard {
  picture: string
  title: string
  /** What the task is worth. */
  amount?: string
  /** The amount can still grow or fail to come. */
  isPending?: boolean
  /** Of the amount; its coin stands beside it. */
  currency?: string | null
  /** Instead of an amount. */
  note?: string
  /** It counts down to what comes next. */
  isTimed?: boolean
  /** Without one there is nothing to do. */
  button?: TextKey | 'Start In'
}

type Facts = BonusTaskBean & { config: TaskConfig }
const { waiting, running, claimable } = TaskStatus

const symbolOf = ({ currency }: BonusTaskBean) => KxMoneyTip.currency(currency ?? '')
const inMoney = ({ currency }: BonusTaskBean, amount: Amount | null) =>
  WalletCurrency.amountByType(amount || 0, currency ?? '', { showLegalType: false })
const worth = (task: BonusTaskBean, amount: Amount | null) =>
  `${symbolOf(task)} ${inMoney(task, amount)}`.trim()

/** "03.05" */
function monthDay(time: number) {
  const day = new Date(time)
  return `${padded(day.getMonth() + 1)}.${padded(day.getDate())}`
}

/** To be done elsewhere, then claimed here. */
const deed =
  (picture: string, title: 'common_bind_email' | 'common_bind_phone') =>
  (task: Facts): TaskCard => ({
    picture,
    title: tr(title),
    amount: worth(task, task.config.bonus),
    button: statusOf(task) === claimable ? 'common_claim' : 'common_view',
  })

function cashback(task: Facts): TaskCard {
  const { bonus, bonusDate } = task.config
  const status = statusOf(task)
  const day = status === claimable ? monthDay(bonusDate ?? 0) : tr('common_daily')
  return {
    picture: 'icon_bonus_daily_cashback',
    title: `${day} ${tr('common_cashback')}`,
    amount: bonus ? symbolOf(task) + inMoney(task, bonus) : undefined,
    isPending: status === running,
    isTimed: status !== running || !!bonus,
    button: status === running ? undefined : status === waiting ? 'Start In' : 'common_claim',
  }
}

function singleDeposit(task: Facts): TaskCard {
  const { rewardType, maxRatio, maxBonus } = task.config
  const status = statusOf(task)
  const isRatio = rewardType === 2
  return {
    picture: 'icon_bonus_first_deposit_bonus',
    title: task.title,
    amount:
      status === waiting
        ? 'Up to ??? bonus'
        : `Up to ${isRatio ? `${maxRatio ?? 0}%` : worth(task, maxBonus)}`,
    isTimed: true,
    button: status === waiting ? 'Start In' : status === running ? 'common_deposit' : 'common_claim',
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
  }
}

const FIRST_DEPOSIT_BUTTONS = {
  [waiting]: 'common_deposit',
  [running]: 'common_play',
  [claimable]: 'common_claim',
} as const

const CARDS: Record<TaskType, (task: Facts) => TaskCard> = {
  [TaskType.vip]: (task) => ({
    picture: 'icon_bonus_vip_level',
    title: ['VIP', task.config.vipLevel, tr('user_bonus')].filter(Boolean).join(' '),
    amount: worth(task, task.config.bonus),
    button: statusOf(task) === claimable ? 'common_claim' : 'common_view',
  }),
  [TaskType.cashback]: cashback,
  [TaskType.singleDeposit]: singleDeposit,
  [TaskType.firstDeposit]: (task) => ({
    picture: 'deposit_first',
    title: task.title,
    isTimed: true,
    button: FIRST_DEPOSIT_BUTTONS[statusOf(task)],
  }),
  [TaskType.download]: (task) => ({
    picture: 'icon_bonus_download',
    title: task.title,
    amount: worth(task, task.config.bonusAmount),
    isTimed: true,
    button: 'common_claim',
  }),
  [TaskType.lossRescue]: (task) => {
    const isOffered = statusOf(task) === claimable
    return {
      picture: 'icon_bonus_lucky_compensation',
      title: task.title,
      amount: isOffered ? worth(task, task.config.freeBonus) : undefined,
      isTimed: isOffered,
      button: isOffered ? 'common_claim' : undefined,
    }
  },
  [TaskType.freeSpin]: freeSpin,
  [TaskType.bindPhone]: deed('icon_bonus_bind_phone', 'common_bind_phone'),
  [TaskType.bindEmail]: deed('icon_bonus_bind_email', 'common_bind_email'),
}

/** For tasks that have a card. */
export const cardOf = (task: BonusTaskBean): TaskCard => ({
  currency: task.currency,
  ...CARDS[task.taskType as TaskType](task as Facts),
})
