import { Refusal } from '../core'
import { book, convert } from '../money'
import { bots } from '../bots'
import { allPlayers, type Player } from '../players'
import { seededRandom, DAY, HOUR, timeText } from '../records'
import { balanceChanged } from '../wallet/ledger'
import { type Activity, activities, CLAIM_TIME, isOver, PRIZES } from './activities'

export const SHARE_TIME = 30 * HOUR

export interface Prize {
  id: bigint
  winner: Player
  activity: Activity
  /** 1 for a place in a race, 2 from a draw, 3 for sharing a prize. */
  type: 1 | 2 | 3
  /** The place in the race, or the level of the prize in the draw. */
  level: number
  amount: string
  currency: string
  /** From when it can be claimed. */
  time: number
  claimed?: number
  /** Only for a race: how much the player has bet, and which part of the pool he has won, in percent. */
  bet?: string
  ratio?: string
  /** Whether the winner has shared the prize. */
  shared?: boolean
  helpers: Player[]
  /** Only for `type` 3: the prize that was shared. */
  parent?: Prize
}

// Too long for a JavaScript number, like the ids of the real operator.
let nextId = 1_790_000_000_072_004_511n

/** The newest first. */
export const prizesOf = (player: Player): Prize[] =>
  (player.more.prizes ??= player === allPlayers()[0] ? sample(player) : [])

/** Gives a player a prize of so many dollars, in his own currency. */
export function award(
  winner: Player,
  dollars: Parameters<typeof convert>[0],
  about: Pick<Prize, 'activity' | 'type' | 'level'> & Partial<Prize>,
) {
  const currency = winner.areaCurrency
  const amount = convert(dollars, 'USD', currency)
  const prize = { id: nextId++, winner, amount, currency, time: Date.now(), helpers: [], ...about }
  prizesOf(winner).unshift(prize)
  prizesOf(winner).sort((a, b) => b.time - a.time)
  return prize
}

function sample(player: Player): Prize[] {
  const { between, pick } = seededRandom(5)
  // A race has prizes only once it has ended.
  const paying = activities.filter((one) => one.type === 2 || isOver(one))
  let age = 0.2
  const prizes = Array.from({ length: 26 }, (_, i): Prize => {
    const activity = pick(paying)
    const level = activity.type === 1 ? between(3, 28) : between(6, 10)
    const dollars = activity.type === 1 ? between(5, 60) : PRIZES[level - 1]![0]
    const time = Date.now() - age * DAY
    age += between(3, 30) / 10
    const currency = player.areaCurrency
    return {
      id: 0n,
      winner: player,
      activity,
      type: activity.type,
      level,
      amount: convert(dollars, 'USD', currency),
      currency,
      time,
      claimed: i < 2 || i % 6 === 5 ? undefined : time + DAY / 8,
      bet: convert(level * 35, 'USD', currency),
      ratio: (22 / level).toFixed(2),
      helpers: bots.slice(i * 3, i * 3 + (i % 4)),
    }
  })
  for (const prize of prizes.toReversed()) prize.id = nextId++
  return prizes
}

export const isLate = ({ time }: Prize) => Date.now() > time + CLAIM_TIME
export const canBeClaimed = (prize: Prize) => !prize.claimed && !isLate(prize) && Date.now() >= prize.time

/** A second, shorter id of a prize, which the API has besides the first one. */
export const jackpotIdOf = ({ id }: Prize) => Number(id % 1_000_000_000n)

export const prizeRow = (prize: Prize) => {
  const { activity, type, time, winner } = prize
  return {
    id: prize.id,
    asOfTime: time + CLAIM_TIME,
    shareAsOfTime: type === 3 ? null : time + SHARE_TIME,
    createTime: timeText(time),
    releaseTime: timeText(time),
    receiveTime: prize.claimed ? timeText(prize.claimed) : null,
    jackpotActivityId: activity.id,
    jackpotId: jackpotIdOf(prize),
    jackpotName: activity.name,
    jackpotType: type,
    playerId: winner.id,
    username: winner.username,
    rewardAmount: prize.amount,
    rewardCurrency: prize.currency,
    rewardLevel: prize.level,
    rewardRatio: type === 1 ? prize.ratio : null,
    status: prize.claimed ? 2 : isLate(prize) ? 3 : Date.now() < time ? 0 : 1,
    participationThreshold: type === 1 ? '4' : null,
    validBet: type === 1 ? prize.bet : null,
  }
}

export function claim(player: Player, rewardId: string) {
  const prize = prizesOf(player).find(({ id }) => String(id) === rewardId)
  if (!prize) throw new Refusal(500, 'This reward does not exist')
  if (prize.claimed) throw new Refusal(500, 'You have claimed this reward already')
  if (!canBeClaimed(prize))
    throw new Refusal(500, isLate(prize) ? 'This reward has expired' : 'This reward is on its way')
  prize.claimed = Date.now()
  book(player, prize.currency, prize.amount)
  balanceChanged(player)
}
