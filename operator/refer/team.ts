/*
 * Keeps in memory who invited whom and what each invited player did per day. On import,
 * `buildTeams` places the bots in tiers below the first player and invents their past; from then
 * on the handlers given to `onActions` add new bets, deposits and withdrawals. Both ways write
 * through `dayOf`, which creates a day on first use. Other modules read the result through
 * `memberOf`, `invitedBy` and the `days` of a member. The players and bots must exist before this
 * module loads.
 */
import { Decimal } from 'decimal.js'
import { payoutOf } from '../bets'
import { onActions } from '../bonus/actions'
import { convert } from '../money'
import { bots } from '../bots'
import { allPlayers, type Player } from '../players'
import { seededRandom, DAY, dayText, MINUTE } from '../records'
import { CURRENCY, REBATES, rebateOf } from './terms'

/** A player who has registered with another player's invitation. */
export interface Member {
  player: Player
  /**
   * The inviter needs no `Member` of his own: the first player is at the top and has none.
   */
  parent: Player
  registered: number
  frozen: boolean
  /** What the member did on each day, the earliest first. */
  days: Map<string, Day>
}

/** What a member did on a day, in centavos. */
export interface Day {
  /** By kind of game, as in `REBATES`. */
  bets: number[]
  /**
   * Seen from the member: positive when his bets paid out more than he staked.
   */
  winLoss: number
  /**
   * The latest deposit of the day comes first. `isFirst` refers to all days of the member, not to
   * this one.
   */
  deposits: { time: number; amount: number; isFirst: boolean }[]
  withdrawn: number
}

const members = new Map<Player, Member>()
export const memberOf = (player: Player) => members.get(player)
export const invitedBy = (player: Player) => [...members.values()].filter(({ parent }) => parent === player)

/**
 * Starts with no days. A second call for the same player would replace his `Member` and lose what
 * he has done so far.
 */
export function join(player: Player, parent: Player, registered = Date.now()): Member {
  const member = { player, parent, registered, frozen: false, days: new Map() }
  members.set(player, member)
  return member
}

/**
 * Reverses `dayText`, so the offset must match its UTC+8: "2026-03-05" gives 16:00 UTC on March 4.
 */
const startOf = (day: string) => Date.parse(`${day}T00:00:00+08:00`)

/**
 * Returns the stored object, which callers change in place. It must not be replaced by a copy,
 * because shares.ts remembers claimed days by these objects.
 */
function dayOf({ days }: Member, time = Date.now()): Day {
  const day = dayText(time)
  if (!days.has(day)) days.set(day, { bets: REBATES.map(() => 0), winLoss: 0, deposits: [], withdrawn: 0 })
  return days.get(day)!
}

function addDeposit(member: Member, time: number, amount: number) {
  // Has to be found before the new deposit is added. It also relies on deposits arriving in order
  // of time, as `inventPast` and the live handler add them.
  const isFirst = [...member.days.values()].every(({ deposits }) => !deposits.length)
  dayOf(member, time).deposits.unshift({ time, amount, isFirst })
}

/** Invents what a made-up member has done since he registered. */
function inventPast(member: Member) {
  const { player, registered } = member
  // The seed gives each member the same random sequence after a restart. An additional call of
  // `next` or `between` shifts all values drawn after it.
  const { between, next } = seededRandom(player.id)
  const usual = between(0, 2)
  for (let start = startOf(dayText(registered)); start < Date.now(); start += DAY) {
    // This is 1 for past days and the elapsed part of today, such as 0.5 at noon, so that today's
    // amounts are scaled down.
    const passed = Math.min((Date.now() - start) / DAY, 1)
    const since = (start - startOf(dayText(registered))) / DAY
    // The day after registration gets exactly one deposit; other days get one or two with a chance
    // of 20 %.
    const deposits = since === 1 ? 1 : next() < 0.2 ? between(1, 2) : 0
    for (let i = 0; i < deposits; i++) {
      // The first deposit falls between 7:00 and 14:00 and the second between 15:00 and 22:00, so
      // they are added in order. Those still ahead today are left out below.
      const time = start + (7 + i * 8) * 60 * MINUTE + between(0, 7 * 60) * MINUTE
      const amount = [300, 500, 500, 1000, 1500, 3000][between(0, 5)]! * 100
      if (time < Date.now()) addDeposit(member, time, amount)
    }
    const bet = since && next() < 0.5 ? Math.round(between(80_00, 9_000_00) * passed) : 0
    if (bet) {
      const day = dayOf(member, start)
      const aside = next() < 0.3 ? Math.floor(bet / between(3, 8)) : 0
      day.bets[usual]! += bet - aside
      // Adding 1 to 5 modulo the six kinds can't lead back to `usual`: 2 + 5 gives 7, hence index
      // 1.
      day.bets[(usual + between(1, 5)) % REBATES.length]! += aside
      // The factor runs from -0.58 to 0.52, so that members lose slightly on average.
      day.winLoss = Math.round(bet * (next() * 1.1 - 0.58))
    }
    if (next() < 0.07) dayOf(member, start).withdrawn = Math.round(between(3, 40) * passed) * 100_00
  }
}

// How many made-up players are in the teams A, B, C and D, and in the one below.
const TIERS = [23, 12, 7, 4, 2]
function buildTeams() {
  const { between, pick } = seededRandom(13)
  let above = [{ player: allPlayers()[0]!, registered: Date.now() - 110 * DAY }]
  let from = 0
  for (const count of TIERS) {
    const tier = bots.slice(from, (from += count)).map((player) => {
      // `above` is sorted by registration, so only its first six can become parents. In the first
      // round it holds just the one player.
      const parent = pick(above.slice(0, 6))
      const days = Math.floor((Date.now() - parent.registered) / DAY)
      // Keeps a member from registering before his parent: if the parent came 110 days ago, the
      // result is 1 to 109 days ago.
      return join(player, parent.player, Date.now() - between(1, Math.max(days - 1, 1)) * DAY)
    })
    // The six who came first invite the next tier.
    above = tier.toSorted((a, b) => a.registered - b.registered)
  }
  const all = [...members.values()]
  all[11]!.frozen = true
  all.forEach(inventPast)
}
// Must stay below `members`, `startOf` and `TIERS`, since a `const` can't be used before its line
// has run.
buildTeams()

/**
 * Rounds each amount once, on entry, so that later sums add whole centavos.
 */
const centavos = (amount: Decimal.Value, currency: string) =>
  Math.round(Number(convert(amount, currency, CURRENCY)) * 100)

onActions({
  bet(player, bet) {
    const member = memberOf(player)
    if (!member) return
    // Without a time, `dayOf` takes the current day, so a bet counts for the day on which it is
    // reported.
    const day = dayOf(member)
    day.bets[rebateOf(bet)]! += centavos(bet.stake, bet.currency)
    const won = new Decimal(payoutOf(bet)).minus(bet.stake)
    // The sign is applied after rounding, because `Math.round` treats halves unequally: 2.5
    // becomes 3, but -2.5 becomes -2. This way wins and losses round alike.
    day.winLoss += centavos(won.abs(), bet.currency) * (won.isNegative() ? -1 : 1)
  },
  deposit(player, { amount, currency }) {
    const member = memberOf(player)
    if (member) addDeposit(member, Date.now(), centavos(amount, currency))
  },
  withdrawal(player, { amount, currency }) {
    const member = memberOf(player)
    if (member) dayOf(member).withdrawn += centavos(amount, currency)
  },
})
