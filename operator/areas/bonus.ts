import { accountOf } from '../account/accounts'
import { type Call, loggedIn, Refusal, serve } from '../core'
import { allGames, gameById } from '../games/catalogue'
import { lobbyRow } from '../games/lists'
import { CLAIM_TIME } from '../jackpot/activities'
import { type Prize, prizesOf } from '../jackpot/prizes'
import { book, walletOf } from '../money'
import type { Player } from '../players'
import { push } from '../push'
import { HOUR, pageOf, timeText } from '../records'
import { balanceChanged, ledgerOf } from '../wallet/ledger'

const canBeClaimed = ({ claimed, time }: Prize) => !claimed && Date.now() < time + CLAIM_TIME

interface Reward {
  id: string
  currency: string
  amount: number
  received?: boolean
}

interface Task {
  id: number
  taskId: number
  /** 1 a gift of the VIP level, 93 one for a checked e-mail address. */
  taskType: 1 | 93
  title: string
  /** Without one, the player has yet to earn it. */
  reward?: Reward
  isNew: boolean
  rewardConfig: Record<string, unknown>
}

/** What comforts a player after a loss. */
const LOSS_RESCUE = { taskId: 300, taskType: 11, title: 'Loss rescue' } as const

interface Claimed {
  taskId: number
  taskType: number
  createTime: string
  currency: string
  bonus: string
  taskName: string
}

const ALL_GAMES = -1
let nextId = 77_001
const rewardOf = (currency: string, amount: number): Reward => ({ id: `R${nextId++}`, currency, amount })

const offerOf = ({ id, currency, amount }: Reward) => ({
  id: LOSS_RESCUE.taskId,
  rewardCurrency: currency,
  currency,
  freeBonus: amount,
  rewardDetailId: id,
  rechargeBonus: 1500,
  rechargeRequire: 500,
  inrRatio: 200,
  rewardEndTimeLong: Date.now() + 2 * HOUR,
})

const bonusOf = (player: Player): { tasks: Task[]; offers: Reward[]; claimed: Claimed[] } =>
  (player.more.bonus ??= { tasks: tasksFor(player), offers: [], claimed: [] })

function tasksFor(player: Player): Task[] {
  const { areaCurrency: currency, vipLevel } = player
  const gift = 50 * vipLevel
  const task = (
    taskId: number,
    taskType: Task['taskType'],
    title: string,
    bonus: number,
    earned: boolean,
  ) => ({
    id: nextId++,
    taskId,
    taskType,
    title,
    reward: earned ? rewardOf(currency, bonus) : undefined,
    isNew: true,
    rewardConfig: { bonus, vipLevel },
  })
  return [
    ...(gift ? [task(301, 1, 'Your VIP gift', gift, true)] : []),
    task(302, 93, 'Confirm your e-mail address', 20, !!accountOf(player).verifyEmail),
  ]
}

const openTasks = (player: Player) => bonusOf(player).tasks.filter(({ reward }) => !reward?.received)

function taskList(call: Call) {
  const player = loggedIn(call)
  const offers = bonusOf(player).offers.filter(({ received }) => !received)
  const tasks = [
    ...openTasks(player),
    ...offers.map((reward) => ({
      ...LOSS_RESCUE,
      id: Number(reward.id.slice(1)),
      reward,
      isNew: false,
      rewardConfig: offerOf(reward),
    })),
  ]
  return {
    detailList: tasks.map(({ id, taskId, taskType, title, reward, isNew, rewardConfig }) => ({
      id,
      taskId,
      taskType,
      taskName: title,
      isNew,
      rewardConfig: JSON.stringify(rewardConfig),
      status: reward ? 3 : 1,
      rewardDetailIdList: reward ? [reward.id] : [],
      rewardCurrency: reward?.currency,
    })),
    taskIdAndLanguageDetailListMap: Object.fromEntries(
      tasks.map(({ taskId, title }) => [taskId, [{ language: 'en', title, content: title }]]),
    ),
  }
}

function receive(call: Call) {
  const player = loggedIn(call)
  const { tasks, offers, claimed } = bonusOf(player)
  const rewards = [...tasks, ...offers.map((reward) => ({ ...LOSS_RESCUE, reward }))]
  for (const id of call.body.rewardDetailIdList as string[]) {
    const { reward, taskId, taskType, title } = rewards.find((one) => one.reward?.id === id) ?? {}
    if (!reward || reward.received) throw new Refusal(10140001, 'This bonus has been claimed already')
    reward.received = true
    const { currency, amount } = reward
    book(player, currency, amount)
    const createTime = timeText(Date.now())
    claimed.unshift({
      taskId: taskId!,
      taskType: taskType!,
      createTime,
      currency,
      bonus: amount.toFixed(2),
      taskName: title!,
    })
  }
  balanceChanged(player)
}

/** What is added to a first deposit, in percent, and to which amounts. */
export const FIRST_DEPOSIT = [
  [50, 100, 999],
  [80, 1_000, 4_999],
  [120, 5_000, 50_000],
] as const

/** How often a bonus must be played through. */
const TURNOVER = 10

/** Open until the first deposit, which it adds to, and while play unlocks what it has brought. */
function firstDeposit(call: Call) {
  const player = loggedIn(call)
  const rewardCurrency = player.areaCurrency
  const locked = Number(walletOf(player, rewardCurrency).lockWallet)
  if (!locked && ledgerOf(player).deposits.some(({ status }) => status === 1))
    return { detailList: [], taskIdAndLanguageDetailListMap: {} }
  const progress = {
    status: 2,
    rewardAmount: locked,
    codingAmount: locked * 3.5,
    waterAmount: locked * TURNOVER,
  }
  const offer = {
    status: 1,
    firstChargeRebateConfigList: FIRST_DEPOSIT.map(([bonusRatio, min, max], i) => ({
      key: String(i + 1),
      bonusRatio,
      minRechargeAmount: min,
      maxRechargeAmount: max,
    })),
  }
  const rewardConfig = {
    taskId: 300,
    taskPushId: player.id,
    rewardCurrency,
    gameIds: [ALL_GAMES],
    maxBonus: 20_000,
    minRechargeAmount: FIRST_DEPOSIT[0][1],
    ...(locked ? progress : offer),
  }
  return {
    detailList: [{ rewardConfig: JSON.stringify(rewardConfig), withdrawalBet: String(TURNOVER) }],
    taskIdAndLanguageDetailListMap: { 300: [{ language: 'en', title: 'First deposit bonus' }] },
  }
}

serve({
  'POST /api/web/activityCenter/getNewAndRedPoint': (call) => {
    const tasks = call.player ? openTasks(call.player) : []
    return {
      activityNewAndRedVO: {
        isRed: tasks.some(({ reward }) => reward),
        isNew: tasks.some(({ isNew }) => isNew),
        isFreeSpin: false,
      },
      activityJackpotRedVO: {
        isRed: !!call.player && prizesOf(call.player).some(canBeClaimed),
        isShareRed: false,
      },
    }
  },
  'POST /api/web/activityCenter/activityTaskList': taskList,
  'POST /api/web/activityCenter/viewActivityTask': (call) => {
    for (const task of bonusOf(loggedIn(call)).tasks)
      if (call.body.idList.includes(task.id)) task.isNew = false
  },
  'POST /api/web/activityCenter/getPlayerFirstChargeRebateTask': firstDeposit,
  'POST /api/web/activityCenter/getGameByGameIds': ({ body }) => {
    const ids: number[] = body.gameIds ?? []
    const games = ids.some((id) => id !== ALL_GAMES) ? ids.flatMap((id) => gameById(id) ?? []) : allGames
    return pageOf(
      games.map((game) => lobbyRow(game)),
      body,
    )
  },
  'POST /api/web/activityCenter/receiveBonus': receive,
  'POST /api/web/activityCenter/bonusList': (call) => pageOf(bonusOf(loggedIn(call)).claimed, call.body),

  /** Offers a comfort to a player, as the operator does after a loss. */
  'POST /operator/luck_compensation': ({ player }) => {
    if (!player) throw new Refusal(401, 'Whom?')
    const reward = rewardOf(player.areaCurrency, 120)
    bonusOf(player).offers.push(reward)
    const data = offerOf(reward)
    push('push_luck_compensation', { data }, (line) => line.player === player.id)
    return data
  },
})
