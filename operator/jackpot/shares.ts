import { Refusal } from '../core'
import { bots } from '../bots'
import { allPlayers, type Player } from '../players'
import { push } from '../push'
import { HOUR } from '../records'
import { notify } from '../wallet/ledger'
import { activities, CLAIM_TIME } from './activities'
import { award, canBeClaimed, jackpotIdOf, type Prize, prizesOf, SHARE_TIME } from './prizes'

export const HELPERS_WANTED = 5
/** Rewards in dollars: `SHARED` for sharing a prize, `HELPED` for the winner and all helpers once there are enough. */
export const SHARED = 1
export const HELPED = 2

const isShareable = ({ type, time, helpers }: Prize) =>
  type !== 3 && helpers.length < HELPERS_WANTED && Date.now() < time + SHARE_TIME

export const prizeById = (id: unknown) =>
  allPlayers()
    .flatMap(prizesOf)
    .find((prize) => String(prize.id) === String(id))

/** Finds the prize that the player wants to share. `undefined` if it can no longer be shared. */
export const sharedWin = (player: Player, { activityId, prizeId }: Record<string, unknown>) =>
  prizesOf(player).find(
    (prize) =>
      isShareable(prize) &&
      String(prize.activity.id) === String(activityId) &&
      String(jackpotIdOf(prize)) === String(prizeId),
  )

/** Rewards a player for sharing a prize, once for each prize. */
export function rewardShare(player: Player, prize: Prize) {
  if (prize.shared) return null
  prize.shared = true
  return award(player, SHARED, { activity: prize.activity, type: 3, level: 0 })
}

/** Counts a friend's help with a shared prize. The last helper needed brings everybody a reward. */
export function help(helper: Player, prize: Prize) {
  const { winner, helpers, activity } = prize
  if (helper === winner) throw new Refusal(500, 'You cannot help yourself')
  if (helpers.includes(helper)) throw new Refusal(500, 'You have helped already')
  if (!isShareable(prize)) throw new Refusal(500, 'This share has ended')
  prize.shared = true
  helpers.push(helper)
  const data = { type: 3, jackpotActivityId: activity.id, assistanceUserName: helper.username }
  push('push_jackpot_activity_red', { data }, (client) => client.playerId === winner.id)
  if (helpers.length < HELPERS_WANTED) return
  for (const player of [winner, ...helpers]) {
    const { amount, currency } = award(player, HELPED, { activity, type: 3, level: 0, parent: prize })
    notify(player, 'push_jackpot_share_fission', { activityName: activity.name, amount, currency })
  }
}

/** A shared prize in the API's form, for its winner or a helper. */
const shareRow = (player: Player) => (prize: Prize) => {
  const { activity, time, helpers, winner } = prize
  const reward = prizesOf(player).find(({ parent }) => parent === prize)
  return {
    activityId: activity.id,
    activityName: activity.name,
    sharePlayerId: winner.id,
    sharePlayerInviteCode: winner.inviteCode,
    activityRemainingTime: time + SHARE_TIME,
    claimPrizeRemainingTime: (reward?.time ?? time) + CLAIM_TIME,
    jackpotBonusRecordId: reward?.id ?? null,
    parentJackpotBonusRecordId: prize.id,
    canShare: isShareable(prize),
    hasBonus: !!reward && canBeClaimed(reward),
    img: `/operator/jackpot/${activity.art}.svg`,
    jackpotType: prize.type,
    totalParticipants: HELPERS_WANTED,
    assistanceParticipants: helpers.length,
    prizeId: jackpotIdOf(prize),
  }
}

export const sharesOf = (player: Player) =>
  prizesOf(player)
    .filter(({ type, shared, helpers }) => type !== 3 && (shared || helpers.length > 0))
    .map(shareRow(player))

export const helpedBy = (player: Player) =>
  allPlayers()
    .flatMap(prizesOf)
    .filter(({ helpers }) => helpers.includes(player))
    .sort((a, b) => b.time - a.time)
    .map(shareRow(player))

// Sample data: prizes that the demo player has helped with, and one of his own that lacks one helper.
const [first] = allPlayers() as [Player]
for (const [i, helpers] of [1, 3, 4, 5].entries()) {
  const activity = activities[i]!
  const time = Date.now() - (3 + i * 17) * HOUR
  const win = { activity, type: activity.type, level: 7, time, claimed: time + HOUR, shared: true }
  const prize = award(bots[i * 7]!, 40, { ...win, helpers: [...bots.slice(20, 19 + helpers), first] })
  if (helpers === HELPERS_WANTED)
    award(first, HELPED, { activity, type: 3, level: 0, parent: prize, time: time + HOUR })
}
prizesOf(first)[0]!.helpers = bots.slice(1, HELPERS_WANTED)
