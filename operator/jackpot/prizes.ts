import { Refusal } from '../core'
import { book, convert } from '../money'
import { people } from '../people'
import { allPlayers, type Player } from '../players'
import { chance, DAY, timeText } from '../records'
import { type Activity, activities, activityById, CLAIM_TIME, PRIZES, SHARE_TIME } from './activities'

/** A prize that a player has won. */
export interface Prize {
  id: number
  activity: Activity
  /** As the API counts: 1 ranking, 2 draw, 3 for sharing. */
  type: 1 | 2 | 3
  /** The place, or the prize level. */
  level: number
  amount: string
  currency: string
  time: number
  claimed?: number
  /** Who has helped since it was shared. */
  helpers: number
}

export const HELPERS_WANTED = 5
let nextId = 72_004_510

/** The newest first. */
export const prizesOf = (player: Player): Prize[] =>
  (player.more.prizes ??= player === allPlayers()[0] ? sample(player) : [])

function sample(player: Player): Prize[] {
  const { between, pick } = chance(5)
  let age = 0.2
  return Array.from({ length: 26 }, (_, i) => {
    const activity = pick(activities)
    const level = activity.type === 1 ? between(3, 28) : between(6, 10)
    const dollars = activity.type === 1 ? between(5, 60) : PRIZES[level - 1]![0]
    const time = Date.now() - age * DAY
    age += between(3, 30) / 10
    return {
      id: nextId - i,
      activity,
      type: activity.type,
      level,
      amount: convert(dollars, 'USD', player.areaCurrency),
      currency: player.areaCurrency,
      time,
      claimed: i < 2 || i % 6 === 5 ? undefined : time + DAY / 8,
      helpers: i === 1 ? HELPERS_WANTED : i % 4,
    }
  })
}

const isLate = ({ time }: Prize) => Date.now() > time + CLAIM_TIME

export const prizeRow = (player: Player) => (prize: Prize) => {
  const { activity, type, time } = prize
  return {
    id: prize.id,
    asOfTime: time + CLAIM_TIME,
    shareAsOfTime: type === 3 ? null : time + SHARE_TIME,
    createTime: timeText(time),
    releaseTime: timeText(time),
    receiveTime: prize.claimed ? timeText(prize.claimed) : null,
    jackpotActivityId: activity.id,
    jackpotId: activity.id * 100 + prize.level,
    jackpotName: activity.name,
    jackpotType: type,
    playerId: player.id,
    username: player.username,
    rewardAmount: prize.amount,
    rewardCurrency: prize.currency,
    rewardLevel: prize.level,
    rewardRatio: type === 1 ? (22 / prize.level).toFixed(2) : null,
    status: prize.claimed ? 2 : isLate(prize) ? 3 : 1,
    participationThreshold: type === 1 ? '4' : null,
    validBet: type === 1 ? convert(prize.level * 35, 'USD', prize.currency) : null,
  }
}

export function claim(player: Player, rewardId: string) {
  const prize = prizesOf(player).find(({ id }) => String(id) === rewardId)
  if (!prize) throw new Refusal(500, 'This reward does not exist')
  if (prize.claimed) throw new Refusal(500, 'You have claimed this reward already')
  if (isLate(prize)) throw new Refusal(500, 'This reward has expired')
  book(player, prize.currency, prize.amount)
  prize.claimed = Date.now()
}

/** What a player gets for having shared a prize; once for each. */
export function rewardShare(player: Player, activityId: string, prizeId: string) {
  const activity = activityById(activityId)
  const key = `${activityId}-${prizeId}`
  const shared: Set<string> = (player.more.shared ??= new Set())
  if (shared.has(key)) return null
  shared.add(key)
  const prize: Prize = {
    id: ++nextId,
    activity,
    type: 3,
    level: 0,
    amount: convert(1, 'USD', player.areaCurrency),
    currency: player.areaCurrency,
    time: Date.now(),
    helpers: 0,
  }
  prizesOf(player).unshift(prize)
  return prize
}

/** A shared prize as its winner sees it, or a player who has helped. */
function shareRow(winner: Player, prize: Prize, canShare: boolean) {
  const { activity, time, helpers } = prize
  return {
    activityId: activity.id,
    activityName: activity.name,
    sharePlayerId: winner.id,
    sharePlayerInviteCode: winner.inviteCode,
    activityRemainingTime: time + SHARE_TIME,
    claimPrizeRemainingTime: time + CLAIM_TIME,
    jackpotBonusRecordId: prize.id,
    parentJackpotBonusRecordId: prize.id,
    canShare: canShare && helpers < HELPERS_WANTED,
    hasBonus: canShare && helpers >= HELPERS_WANTED && !prize.claimed,
    img: `/operator/jackpot/${activity.art}.svg`,
    jackpotType: prize.type,
    totalParticipants: HELPERS_WANTED,
    assistanceParticipants: helpers,
    prizeId: activity.id * 100 + prize.level,
  }
}

export const sharesOf = (player: Player) =>
  prizesOf(player)
    .filter(({ type, helpers }) => type !== 3 && helpers > 0)
    .map((prize) => shareRow(player, prize, true))

export const helpedBy = (player: Player) =>
  player === allPlayers()[0]
    ? prizesOf(player)
        .slice(2, 6)
        .map((prize, i) =>
          shareRow(people[i * 7]!, { ...prize, id: prize.id - 500, helpers: i + 2 }, i === 0),
        )
    : []
