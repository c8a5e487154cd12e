import { Decimal } from 'decimal.js'
import { FIRST_DEPOSIT_TASK, firstDepositIn, LOSS_RESCUE_TASK, TURNOVER } from '../bonus/terms'
import { type Call, loggedIn, Refusal } from '../core'
import { inLanguages } from '../games/tabs'
import { book, convert, isCrypto, money, walletOf } from '../money'
import type { Player } from '../players'
import { DAY } from '../records'
import { round } from './channels'
import type { Deposit } from './entries'
import { ledgerOf, notify } from './ledger'
import { addTurnover } from './turnover'

/** A bonus that the player can choose for a deposit. Its amounts are in `currency`. */
interface Card {
  taskId: number
  /** 8 for any deposit, 9 for the first one, 11 after a loss. */
  taskType: 8 | 9 | 11
  titles: string
  currency: string
  limit: string
  least: string
  /** How many times the bonus has to be bet before it can be withdrawn. */
  times: number
  until: number
  /** Percentages by deposited amount. */
  tiers: { ratio: number; min: string; max?: string }[]
  /** After a loss, players get either this bonus or a reward without a deposit. This is the reward. */
  reward?: { received?: boolean }
}

const TOP_UP_TASK = 320
const TOP_UP_UNTIL = Date.now() + 7 * DAY
const FIRST =
  'First Deposit Bonus|首存奖金|पहला जमा बोनस|Unang Deposit Bonus|Bônus de Primeiro Depósito|Bonus Deposit Pertama|مكافأة الإيداع الأول|Bono de primer depósito|Tiền thưởng gửi tiền đầu tiên|โบนัสฝากเงินครั้งแรก|ប្រាក់រង្វាន់ដាក់ប្រាក់ដំបូង'
const RESCUE =
  'Lucky Compensation|幸运补偿|लकी मुआवज़ा|Lucky Compensation|Compensação da Sorte|Kompensasi Keberuntungan|تعويض الحظ|Compensación de la suerte|Bù đắp may mắn|โบนัสปลอบใจ|សំណងសំណាង'
const TOP_UP =
  'Weekly Top-Up|每周充值礼|साप्ताहिक टॉप-अप|Lingguhang Top-Up|Recarga da Semana|Isi Ulang Mingguan|شحن الأسبوع|Recarga semanal|Nạp thêm hằng tuần|เติมเงินประจำสัปดาห์|បញ្ចូលប្រាក់ប្រចាំសប្តាហ៍'

const pushIdOf = (player: Player, taskId: number) => player.id + (taskId - FIRST_DEPOSIT_TASK) * 100_000_000
const usedBy = (player: Player): number[] => (player.more.usedCards ??= [])

/** The bonuses that a deposit ordered at this time can use. Deposits ordered later don't matter. */
function cardsOf(player: Player, at = Date.now()): Card[] {
  const { areaCurrency: currency } = player
  const { rescue } = player.more
  const first = firstDepositIn(currency)
  const isNew =
    !Number(walletOf(player, currency).lockWallet) &&
    !ledgerOf(player).deposits.some(({ status, time }) => status === 1 && time < at)
  const cards: (Card | false)[] = [
    isNew && {
      taskId: FIRST_DEPOSIT_TASK,
      taskType: 9,
      titles: FIRST,
      currency,
      limit: String(first.limit),
      least: String(first.least),
      times: TURNOVER,
      until: Date.now() + 365 * DAY,
      tiers: first.tiers.map(({ ratio, min, max }) => ({ ratio, min: String(min), max: String(max) })),
    },
    rescue && {
      taskId: LOSS_RESCUE_TASK,
      taskType: 11,
      titles: RESCUE,
      currency: rescue.currency,
      limit: String(rescue.rechargeBonus),
      least: String(rescue.rechargeRequire),
      times: TURNOVER,
      until: rescue.rewardEndTimeLong,
      tiers: [],
      reward: rescue.reward,
    },
    {
      taskId: TOP_UP_TASK,
      taskType: 8,
      titles: TOP_UP,
      currency,
      limit: round(30, currency),
      least: round(15, currency),
      times: 5,
      until: TOP_UP_UNTIL,
      tiers: [{ ratio: 10, min: round(15, currency) }],
    },
  ]
  return cards
    .filter((card) => card !== false && card !== undefined)
    .filter(
      ({ taskId, until, reward }) =>
        until > at && !reward?.received && !usedBy(player).includes(pushIdOf(player, taskId)),
    )
}

export function cardNamed(player: Player, taskPushId: unknown) {
  const card = cardsOf(player).find(({ taskId }) => pushIdOf(player, taskId) === Number(taskPushId))
  if (!card) throw new Refusal(500, 'This bonus has ended. Please choose another one, or none.')
  return card
}

export function cardList(call: Call) {
  const player = loggedIn(call)
  const cards = cardsOf(player)
  return {
    withoutBonus: player.more.coinCard === null,
    detailList: cards.map((card, sort) => {
      const { taskId, taskType, currency, limit, least, times, until, tiers } = card
      const steps = tiers.map(({ ratio, min, max }, i) =>
        taskType === 9
          ? {
              key: String(i + 1),
              count: 1,
              minRechargeAmount: Number(min),
              maxRechargeAmount: Number(max),
              bonusRatio: ratio,
            }
          : { singleRechargeAmount: Number(min), bonusAmount: 0, bonusRatio: ratio },
      )
      const listName = taskType === 9 ? 'firstChargeRebateConfigList' : 'singleRechargeConfigList'
      return {
        taskPushId: pushIdOf(player, taskId),
        taskType,
        taskId,
        sort,
        bonusLimit: limit,
        minDeposit: least,
        withdrawalBet: String(times),
        currency,
        rewardConfig: JSON.stringify({ rewardType: 2, rewardCurrency: currency, [listName]: steps }),
        endTimeLong: until,
        isSelect: player.more.coinCard === pushIdOf(player, taskId),
      }
    }),
    taskIdAndLanguageDetailListMap: Object.fromEntries(
      cards.map(({ taskId, titles }) => [
        taskId,
        inLanguages(titles).map(({ language, text }) => ({ language, title: text })),
      ]),
    ),
  }
}

/** Chooses the bonus for the next coins that arrive, because coins come without a deposit request. */
export function chooseForCoins(call: Call) {
  const player = loggedIn(call)
  const { taskPushId, withoutBonus } = call.body
  if (!withoutBonus) cardNamed(player, taskPushId)
  player.more.coinCard = withoutBonus ? null : Number(taskPushId)
}

/** Converts an amount of a bonus into the deposit's currency. Fiat money is cut to whole units, as in the app. */
function inCurrency(amount: string, own: string, currency: string) {
  if (own === currency) return new Decimal(amount)
  const worth = new Decimal(convert(amount, own, currency))
  return isCrypto(currency) ? worth : worth.trunc()
}

/** The bonus for a deposit, in the deposit's currency. A bonus above the limit isn't given at all. */
function bonusOf({ taskType, currency: own, limit, least, tiers }: Card, amount: string, currency: string) {
  const here = (value: string) => inCurrency(value, own, currency)
  if (here(least).gt(amount)) return new Decimal(0)
  if (taskType === 11) return here(limit)
  const bonuses = tiers
    .filter(({ min, max }) => here(min).lte(amount) && (!max || here(max).gte(amount)))
    .map(({ ratio }) => new Decimal(amount).times(ratio).div(100))
  return bonuses.findLast((bonus) => bonus.lte(here(limit))) ?? new Decimal(0)
}

/** Gives the bonus that was chosen for a deposit, if the deposit is large enough. */
export function giveBonus(player: Player, { card: id, currency, amount, time }: Deposit) {
  const card = cardsOf(player, time).find(({ taskId }) => pushIdOf(player, taskId) === id)
  const bonus = card && money(bonusOf(card, amount, currency), currency)
  if (!Number(bonus)) return
  const { taskId, taskType, times, reward } = card!
  usedBy(player).push(pushIdOf(player, taskId))
  if (reward) reward.received = true
  if (taskType === 9) {
    // Locked until the player has bet enough.
    const wallet = walletOf(player, currency)
    wallet.lockWallet = new Decimal(wallet.lockWallet).plus(bonus!).toFixed()
    notify(player, 'push_first_charge_rebate', { currency, rewardAmount: bonus })
  } else {
    book(player, currency, bonus!)
    addTurnover(player, currency, bonus!, times)
  }
}
