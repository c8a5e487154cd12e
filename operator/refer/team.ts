import { money } from '../money'
import { people } from '../people'
import { allPlayers, type Player } from '../players'
import { chance, DAY, dayText, HOUR, MINUTE } from '../records'

// The team that the first player has built, and what it has done day by day. All amounts are whole centavos, so
// that every total is the exact sum of its rows.

export const CURRENCY = 'PHP'
export const amountText = (centavos: number) => money(centavos / 100, CURRENCY)

/** Kinds of games, and what bets on them earn per 10,000: from teams A, B, C and D. */
export const REBATES = [
  { id: 1, name: 'Slots', rates: [30, 12, 6, 3] },
  { id: 2, name: 'Live Casino', rates: [18, 8, 4, 2] },
  { id: 3, name: 'Sports', rates: [24, 10, 5, 2] },
]

export const INVITE_BONUS = 100_00
/** In percent of each deposit. */
export const DEPOSIT_RATIO = 3

export interface Member {
  player: Player
  /** 1 for a direct referral, 2 for a referral's referral, and so on. */
  level: number
  /** Who has referred this member. */
  parent: number
  registered: number
  rebate: (typeof REBATES)[number]
  frozen: boolean
}

/** What a member did on a day. */
export interface Day {
  member: Member
  day: string
  bet: number
  winLoss: number
  deposits: { time: number; amount: number }[]
  withdrawn: number
  /** The first deposit ever was made on this day. */
  isFirst: boolean
}

const LEVELS = [1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3, 4, 4, 4]
const members: Member[] = []
for (const [i, player] of people.filter(({ areaCode }) => areaCode === 'PH').entries()) {
  const { between, pick } = chance(player.id)
  const level = LEVELS[i] ?? 4
  const above = members.filter((one) => one.level === level - 1)
  members.push({
    player,
    level,
    parent: level === 1 ? allPlayers()[0]!.id : pick(above.slice(0, 5)).player.id,
    // The higher up in the tree, the longer ago.
    registered: Date.now() - (between(2, 25) + (4 - level) * 26) * DAY,
    rebate: pick(REBATES),
    frozen: i === 11,
  })
}

export const teamOf = (player: Player) => (player === allPlayers()[0] ? members : [])
export const below = (uid: number) => members.filter(({ parent }) => parent === uid)

const startOf = (day: string) => Date.parse(`${day}T00:00:00+08:00`)

function dayOf(member: Member, day: string): Day | null {
  const start = startOf(day)
  const since = Math.floor((start - startOf(dayText(member.registered))) / DAY)
  if (since < 0 || start > Date.now()) return null
  const { between, next } = chance(member.player.id * 7919 + start / DAY)
  const isFirst = since === 1
  const deposits = Array.from({ length: isFirst ? 1 : next() < 0.22 ? between(1, 2) : 0 }, () => ({
    time: start + between(7 * 60, 23 * 60) * MINUTE,
    amount: [300, 500, 500, 1000, 1500, 3000][between(0, 5)]! * 100,
  })).filter(({ time }) => time < Date.now())
  const bet = since && next() < 0.5 ? between(80_00, 9_000_00) : 0
  return {
    member,
    day,
    bet,
    winLoss: Math.round(bet * (next() * 1.1 - 0.58)),
    deposits,
    withdrawn: next() < 0.07 ? between(3, 40) * 100_00 : 0,
    isFirst: isFirst && deposits.length > 0,
  }
}

/** What members did from one day to another, the latest first. */
export function daysOf(team: Member[], from: string, to: string): Day[] {
  const days: Day[] = []
  const first = Math.max(startOf(from.slice(0, 10)), Date.now() - 400 * DAY)
  for (let time = Math.min(startOf(to.slice(0, 10)), Date.now()); time >= first; time -= DAY)
    for (const member of team) {
      const day = dayOf(member, dayText(time))
      if (day && (day.bet || day.deposits.length || day.withdrawn)) days.push(day)
    }
  return days
}

export const commissionOf = ({ bet, member }: Day) =>
  Math.floor((bet * member.rebate.rates[Math.min(member.level, 4) - 1]!) / 10_000)

export const total = <T>(rows: T[], of: (row: T) => number) => rows.reduce((sum, row) => sum + of(row), 0)
export const depositedIn = (days: Day[]) =>
  total(days, ({ deposits }) => total(deposits, ({ amount }) => amount))
export const depositsIn = (days: Day[]) => total(days, ({ deposits }) => deposits.length)

/** What direct referrals have brought: a bonus for the first deposit of each, and a part of all of them. */
export const invitesIn = (days: Day[]) => days.filter(({ isFirst, member }) => isFirst && member.level === 1)
export const inviteBonus = (days: Day[]) => invitesIn(days).length * INVITE_BONUS
export const partOf = (deposit: number) => Math.floor((deposit * DEPOSIT_RATIO) / 100)
export const depositBonus = (days: Day[]) =>
  total(
    days.filter(({ member }) => member.level === 1),
    ({ deposits }) => total(deposits, ({ amount }) => partOf(amount)),
  )

export const isOnline = (member: Member) =>
  chance(member.player.id + Math.floor(Date.now() / HOUR)).next() < 0.3
