import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import type { Call } from '../core'
import { convert, money } from '../money'
import type { Player } from '../players'
import { DAY, dayText } from '../records'
import { rewardOf } from '../turntable/cash_outs'
import { CURRENCY as WHEEL_CURRENCY, wheelOf } from '../turntable/wheel'
import { levelIn } from '../vip/levels'
import { cardList } from '../wallet/bonus_cards'
import { round } from '../wallet/channels'
import { ledgerOf } from '../wallet/ledger'
import { cashbackOf } from './cashback'
import { firstDepositOf } from './first_deposit'
import { rescueFor } from './rescue'
import { idOf, stateOf } from './state'
import { Kind, TURNOVER } from './terms'
import { taskIdOf, TOP_UP_TASK } from './texts'

export enum Status {
  waiting = 1,
  running,
  claimable,
}

export interface Task {
  /** Identifies the task among the player's tasks. */
  key: string
  kind: Kind
  status: Status
  config: Record<string, unknown>
  currency: string
  /** What the player gets when he claims it. */
  amount: string
  /** How many times the reward has to be bet before it can be withdrawn. */
  times: number
  taskId?: number
  start?: number
  /** When the task ends, or until when its reward can be claimed. */
  end?: number
  level?: number
}

/** The gifts for VIP levels in US dollars, from level 1. They still differ after rounding in other currencies. */
export const GIFTS = [1, 2, 4, 7, 12, 20, 35, 60, 100, 170, 300, 500, 850, 1500, 2500]
const startOf = (day: string) => Date.parse(`${day}T00:00:00+08:00`)
const today = () => startOf(dayText(Date.now()))

/** The gifts for the VIP levels that the player has reached, and for the next level. */
function gifts(player: Player): Task[] {
  const { areaCurrency: currency } = player
  const reached = levelIn(player)
  return GIFTS.slice(0, reached + 1).map((dollars, i) => {
    const level = i + 1
    const amount = round(dollars, currency)
    return {
      key: `vip-${level}`,
      kind: Kind.vip,
      status: level > reached ? Status.running : Status.claimable,
      config: { bonus: Number(amount), vipLevel: level },
      currency,
      amount,
      times: 1,
      level,
    }
  })
}

const CLAIM_DAYS = 3
/** The cashback for today, and that for the last three days, which can be claimed. */
function cashbacks(player: Player): Task[] {
  const { areaCurrency: currency } = player
  return Array.from({ length: CLAIM_DAYS + 1 }, (_, ago) => {
    const start = today() - ago * DAY
    const day = dayText(start)
    const amount = cashbackOf(player, day)
    return {
      key: `cashback-${day}`,
      kind: Kind.cashback,
      status: ago ? Status.claimable : Status.running,
      config: { bonus: Number(amount), bonusDate: start },
      currency,
      amount,
      times: 1,
      start,
      end: ago ? start + (CLAIM_DAYS + 1) * DAY : start + DAY,
    }
  }).filter(({ status, amount }) => status === Status.running || Number(amount))
}

/** A deposit of `LEAST` dollars brings `EXTRA` dollars, once a day. */
const [LEAST, EXTRA] = [15, 1.5]
function depositOfTheDay(player: Player): Task {
  const { areaCurrency: currency } = player
  const least = round(LEAST, currency)
  const isMade = ledgerOf(player).deposits.some(
    (one) =>
      one.status === 1 &&
      one.time >= today() &&
      new Decimal(convert(one.amount, one.currency, currency)).gte(least),
  )
  const amount = round(EXTRA, currency)
  const isDone = stateOf(player).claimed.has(`deposit-${dayText(Date.now())}`)
  const start = today() + (isDone ? DAY : 0)
  return {
    key: `deposit-${dayText(start)}`,
    kind: Kind.deposit,
    status: isDone ? Status.waiting : isMade ? Status.claimable : Status.running,
    config: { rewardType: 1, maxBonus: Number(amount) },
    currency,
    amount,
    times: 5,
    start,
    end: start + DAY,
  }
}

/** The weekly bonus. It has nothing to claim: the deposit page adds it to the deposit. */
function topUps(player: Player): Task[] {
  const { detailList } = cardList({ player } as Call)
  return detailList
    .filter(({ taskId }) => taskId === TOP_UP_TASK)
    .map(({ taskId, currency, bonusLimit, endTimeLong, withdrawalBet }) => ({
      key: 'top-up',
      kind: Kind.deposit,
      taskId,
      status: Status.running,
      config: { rewardType: 2, maxRatio: 10, maxBonus: Number(bonusLimit) },
      currency,
      amount: '0',
      times: Number(withdrawalBet),
      end: endTimeLong,
    }))
}

function firstDeposit(player: Player): Task[] {
  const config = firstDepositOf(player)
  if (!config) return []
  const { status, rewardCurrency: currency } = config
  return [
    { key: 'first-deposit', kind: Kind.firstDeposit, status, config, currency, amount: '0', times: TURNOVER },
  ]
}

const DOWNLOAD_DAYS = 3
function single(player: Player): Task[] {
  const { areaCurrency: currency } = player
  const { accountType, verifyMobile, verifyEmail } = accountOf(player)
  // Players with a phone number can't add an e-mail address, and the other way round.
  const hasPhone = accountType === 'mobile' || verifyMobile > 0
  const hasEmail = accountType === 'email' || accountType === 'google' || verifyEmail > 0
  const task = (key: string, kind: Kind, isDone: boolean, dollars: number): Task => {
    const amount = round(dollars, currency)
    const status = isDone ? Status.claimable : Status.running
    return { key, kind, status, config: { bonus: Number(amount) }, currency, amount, times: 1 }
  }
  const app = task('app', Kind.download, player.id > 0, 1)
  const end = stateOf(player).since + DOWNLOAD_DAYS * DAY
  const config = {
    bonusAmount: Number(app.amount),
    rewardCurrency: currency,
    remainingActivityTime: end - Date.now(),
  }
  return [
    { ...app, config, end },
    ...(hasPhone || !hasEmail ? [task('phone', Kind.phone, verifyMobile > 0, 0.5)] : []),
    ...(hasEmail || !hasPhone ? [task('email', Kind.email, verifyEmail > 0, 0.35)] : []),
  ]
}

/** Always in the list, because players can read its rules. It can only be claimed after a large loss. */
function rescue(player: Player): Task {
  const offer = rescueFor(player)
  const shared = { kind: Kind.rescue, currency: player.areaCurrency, times: TURNOVER }
  if (!offer) return { ...shared, key: 'rescue', status: Status.running, config: {}, amount: '0' }
  return {
    ...shared,
    key: offer.rewardDetailId,
    status: Status.claimable,
    config: { ...offer, reward: undefined },
    amount: String(offer.freeBonus),
    end: offer.rewardEndTimeLong,
  }
}

function wheel(player: Player): Task {
  const { spins, amount } = wheelOf(player)
  const reward = rewardOf(player)
  return {
    key: reward || 'wheel',
    kind: Kind.wheel,
    status: reward ? Status.claimable : Status.running,
    config: { count: spins, bonusAmount: amount, rewardCurrency: WHEEL_CURRENCY },
    currency: WHEEL_CURRENCY,
    amount,
    times: 1,
  }
}

/** A player's tasks. Those that he can claim come first. */
export function tasksOf(player: Player): Task[] {
  const { claimed, ends } = stateOf(player)
  return [
    rescue(player),
    ...firstDeposit(player),
    ...gifts(player),
    ...cashbacks(player),
    wheel(player),
    ...topUps(player),
    depositOfTheDay(player),
    ...single(player),
  ]
    .map((task) => ({ ...task, end: ends.get(task.key) ?? task.end }))
    .filter(({ key, end = Infinity }) => !claimed.has(key) && end > Date.now())
    .sort((a, b) => Number(b.status === Status.claimable) - Number(a.status === Status.claimable))
}

const secondsTo = (time: number | undefined) =>
  time === undefined ? null : Math.trunc((time - Date.now()) / 1000)

/** The task's id in the API. */
export const numberOf = (player: Player, { kind, key }: Pick<Task, 'kind' | 'key'>) =>
  kind === Kind.firstDeposit ? player.id : idOf(player, key)

export function taskRow(player: Player, { key, kind, status, config, currency, ...task }: Task) {
  const isClaimable = status === Status.claimable
  return {
    id: numberOf(player, { kind, key }),
    taskType: kind,
    taskId: task.taskId ?? taskIdOf(kind),
    taskName: null,
    rewardConfig: JSON.stringify(config),
    isNew: !stateOf(player).seen.has(key),
    status,
    rewardDetailIdList: isClaimable && kind !== Kind.firstDeposit ? [rewardId(player, key)] : [],
    currency,
    rewardCurrency: currency,
    bonusAmount: money(task.amount, currency),
    withdrawalBet: String(task.times),
    startTimeLong: task.start,
    endTimeLong: isClaimable ? null : task.end,
    rewardEndTimeLong: isClaimable ? task.end : null,
    startExpireTime: status === Status.waiting ? secondsTo(task.start) : null,
    endExpireTime: isClaimable ? null : secondsTo(task.end),
    rewardEndExpireTime: isClaimable ? secondsTo(task.end) : null,
  }
}

/** The wheel and the bonus after a loss already have reward ids, which are used as keys. */
export const rewardId = (player: Player, key: string) => (/^[LW]\d/.test(key) ? key : `R${idOf(player, key)}`)
