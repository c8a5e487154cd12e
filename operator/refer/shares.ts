import { Refusal } from '../core'
import { book, money } from '../money'
import { allPlayers, type Player } from '../players'
import { DAY, dayText } from '../records'
import { balanceChanged } from '../wallet/ledger'
import { type Day, invitedBy, type Member } from './team'
import { agentLevelAt, commissionOn, CURRENCY, depositBonusOn, INVITE_BONUS } from './terms'

export const total = <T>(rows: readonly T[], of: (row: T) => number) =>
  rows.reduce((sum, row) => sum + of(row), 0)
export const amountText = (centavos: number) => money(centavos / 100, CURRENCY)

/** A member of a player's team. Tier 1 are those whom the player has invited himself. */
export interface Placed {
  member: Member
  tier: number
}

/** All whom a player has invited, and all whom these have invited, and so on. */
export function teamOf(player: Player, tier = 1): Placed[] {
  const invited = invitedBy(player)
  return [
    ...invited.map((member) => ({ member, tier })),
    ...invited.flatMap((member) => teamOf(member.player, tier + 1)),
  ]
}

/** What a member did on one day, and what the owner of the team earns from it. */
export interface Share extends Placed {
  day: string
  done: Day
  bet: number
  /** By kind of game, as in `REBATES`. */
  commissions: number[]
  commission: number
  depositBonus: number
  inviteBonus: number
  /** The agent level of the team's owner on this day. */
  level: number
}

const betOn = ({ bets }: Day) => total(bets, (bet) => bet)

/**
 * What a player's team did and brought him, day by day, the latest first. Each day counts with the agent level that
 * he had in the morning, so that earlier earnings never change.
 */
export function sharesOf(player: Player): Share[] {
  const days = new Map<string, (Placed & { done: Day })[]>()
  for (const placed of teamOf(player))
    for (const [day, done] of placed.member.days)
      days.set(day, [...(days.get(day) ?? []), { ...placed, done }])

  let bet = 0
  const shares: Share[] = []
  for (const day of [...days.keys()].sort()) {
    const level = agentLevelAt(bet)
    for (const { member, tier, done } of days.get(day)!) {
      const commissions = done.bets.map((amount, rebate) => commissionOn(amount, rebate, tier, level))
      const deposits = tier === 1 ? done.deposits : []
      shares.push({
        member,
        tier,
        day,
        done,
        level,
        bet: betOn(done),
        commissions,
        commission: total(commissions, (amount) => amount),
        depositBonus: total(deposits, ({ amount }) => depositBonusOn(amount, level)),
        inviteBonus: deposits.some(({ isFirst }) => isFirst) ? INVITE_BONUS : 0,
      })
    }
    bet += total(days.get(day)!, ({ done }) => betOn(done))
  }
  return shares.reverse()
}

export const within = (shares: Share[], from: string, to: string) =>
  shares.filter(({ day }) => day >= from.slice(0, 10) && day <= to.slice(0, 10))

export const agentLevelOf = (shares: Share[]) => agentLevelAt(total(shares, ({ bet }) => bet))

export const earned = (shares: Share[]) =>
  total(shares, ({ commission, depositBonus, inviteBonus }) => commission + depositBonus + inviteBonus)

/** The days whose earnings the player has claimed. */
const paidTo = (player: Player): Set<Day> => (player.more.referralsPaid ??= new Set(sample(player)))
const sample = (player: Player) =>
  player === allPlayers()[0]
    ? sharesOf(player)
        .filter(({ day }) => day < dayText(Date.now() - 6 * DAY))
        .map(({ done }) => done)
    : []

export const isPaid = (player: Player, { done }: Pick<Share, 'done'>) => paidTo(player).has(done)

/** The earnings that the player can claim: those of all days before today. */
export const claimable = (player: Player) =>
  sharesOf(player).filter((share) => share.day < dayText(Date.now()) && !isPaid(player, share))

export function claim(player: Player) {
  const shares = claimable(player)
  const amount = earned(shares)
  if (!amount) throw new Refusal(500, 'There is nothing to claim yet')
  for (const { done } of shares) paidTo(player).add(done)
  book(player, CURRENCY, amountText(amount))
  balanceChanged(player)
}
