/*
 * Narrows a player's team and its daily shares to the requested days and adds them up for the
 * referral pages. `teamFigures` is the entry: it takes the request and returns the data that the
 * other helpers filter, group and sum. Amounts stay numbers in centavos until `sum` or
 * `amountText` turns them into text, so any further arithmetic has to come before that step.
 */
import { reportActions } from '../bonus/actions'
import { type Call, loggedIn } from '../core'
import { dayText } from '../records'
import { amountText, type Placed, type Share, sharesOf, teamOf, total, within } from './shares'

type Sums = 'bet' | 'commission' | 'depositBonus' | 'inviteBonus'
export const sum = (shares: Share[], what: Sums) => amountText(total(shares, (share) => share[what]))
export const depositsIn = (shares: Share[]) => shares.flatMap(({ done }) => done.deposits)
export const deposited = (shares: Share[]) => total(depositsIn(shares), ({ amount }) => amount)
export const withdrawn = (shares: Share[]) => total(shares, ({ done }) => done.withdrawn)

export const isA = ({ tier }: Placed) => tier === 1
/**
 * Tiers start at 1, so `isA` and `isDeeper` split any list of shares into two parts without
 * overlap.
 */
export const isDeeper = ({ tier }: Placed) => tier > 1

/** The player's team at the end of the requested days, and what its members did on these days. */
export function teamFigures(call: Call) {
  const { beginTime, endTime } = call.body
  const player = loggedIn(call)
  // Comes before the team is read, because the members' days are filled by the handlers that
  // team.ts gives to `onActions`.
  reportActions()
  // Zero-padded dates compare correctly as text. With an `endTime` of "2026-03-05 12:00:00", a
  // member who registered late on 2026-03-05 still belongs to the team, and one from 2026-03-06
  // doesn't. `beginTime` limits only the shares.
  const team = teamOf(player).filter(({ member }) => dayText(member.registered) <= endTime.slice(0, 10))
  return { player, team, shares: within(sharesOf(player), beginTime, endTime) }
}

/**
 * A `Map` keeps the order of insertion, so the days come out in the order of `shares`: the latest
 * first, if they come from `sharesOf`.
 */
export function byDay(shares: Share[]) {
  const days = new Map<string, Share[]>()
  for (const share of shares) days.set(share.day, [...(days.get(share.day) ?? []), share])
  return [...days]
}

export const betSums = (shares: Share[]) => {
  const [a, others] = [shares.filter(isA), shares.filter(isDeeper)]
  return {
    lv1BetAmount: sum(a, 'bet'),
    lv1BetCommission: sum(a, 'commission'),
    teamBetAmount: sum(shares, 'bet'),
    teamBetCommission: sum(shares, 'commission'),
    teamOtherBetAmount: sum(others, 'bet'),
    teamOtherBetCommission: sum(others, 'commission'),
  }
}
