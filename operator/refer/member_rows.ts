/*
 * Builds the answers for two lists of team members, each with a summary. Both start from
 * `teamFigures`, which gives the team and its shares for the same days, and then match shares to
 * people by their `Member` object. Rows are made from the team and not from the shares, so that a
 * member who did nothing on these days still appears, with zero amounts. Sums are made in centavos
 * and formatted last.
 */
import { betsOf } from '../bets'
import type { Call } from '../core'
import { MINUTE, pageOf, timeText } from '../records'
import { teamFigures, deposited, depositsIn, isA, isDeeper, sum, withdrawn } from './figures'
import { amountText, type Placed, total } from './shares'
import { invitedBy, type Member } from './team'
import { CURRENCY } from './terms'

export function allData(call: Call) {
  const { team, shares } = teamFigures(call)
  // The summary is made from all shares of the team, even when `uid` narrows the rows to one
  // member.
  const [a, others] = [shares.filter(isA), shares.filter(isDeeper)]
  const rows = team
    .filter(({ member }) => !call.body.uid || String(member.player.id) === call.body.uid)
    .map(({ member, tier }) => {
      // Comparing objects works because `members` in team.ts holds one `Member` per player, and
      // `teamOf` and `sharesOf` pass on that same object.
      const own = shares.filter((share) => share.member === member)
      return {
        uid: member.player.id,
        betAmount: sum(own, 'bet'),
        rechargeAmount: amountText(deposited(own)),
        registerTime: timeText(member.registered),
        upLevel: tier,
        areaCurrency: CURRENCY,
      }
    })
  return {
    // The request names no page, so that all rows are sent at once.
    ...pageOf(rows, { size: 1000 }),
    summaryData: {
      currency: CURRENCY,
      lv1RechargeAmount: amountText(deposited(a)),
      lv1RechargeNum: depositsIn(a).length,
      teamOtherRechargeAmount: amountText(deposited(others)),
      teamOtherRechargeNum: depositsIn(others).length,
      teamRechargeAmount: amountText(deposited(shares)),
      teamRechargeNum: depositsIn(shares).length,
    },
  }
}

/** The time of the last bet stands for the last login. */
const lastSeen = ({ player, registered }: Member) => Math.max(betsOf(player)[0]?.time ?? 0, registered)

/**
 * Returns the player's direct referrals, or only the member `uid` of his team. Without `isSelf`, it returns those
 * whom the member `uid` has invited.
 */
export function subordinates(call: Call) {
  const { uid, isSelf } = call.body
  const { team, shares } = teamFigures(call)
  // There are three cases: `isSelf` with `uid` finds one member in any tier, `isSelf` alone gives
  // tier 1, and otherwise the parent decides. The search stays within the caller's own team, so
  // the id of a player outside it gives an empty list. Both ids become text, because the request
  // may hold a number or a string.
  const wanted = team.filter(({ member, tier }) =>
    isSelf
      ? uid
        ? String(member.player.id) === String(uid)
        : tier === 1
      : String(member.parent.id) === String(uid),
  )
  // Amounts cover the requested days only, whereas `lv1ReferNum`, the last login and the online
  // status ignore them. `onlineStatus` is 0 for a member seen less than two minutes ago and 1 for
  // all others.
  const row = ({ member }: Placed) => {
    const own = shares.filter((share) => share.member === member)
    return {
      uid: member.player.id,
      betAmount: sum(own, 'bet'),
      winLoss: amountText(total(own, ({ done }) => done.winLoss)),
      rechargeAmount: amountText(deposited(own)),
      exchangeAmount: amountText(withdrawn(own)),
      differenceAmount: amountText(deposited(own) - withdrawn(own)),
      inviteBonus: sum(own, 'inviteBonus'),
      rechargeBonus: sum(own, 'depositBonus'),
      registerTime: timeText(member.registered),
      lastLoginTime: timeText(lastSeen(member)),
      onlineStatus: lastSeen(member) > Date.now() - 2 * MINUTE ? 0 : 1,
      status: member.frozen ? 1 : 0,
      lv1ReferNum: invitedBy(member.player).length,
      areaCurrency: CURRENCY,
    }
  }
  // Taken from `wanted` before it is cut into pages, so that the summary stays the same on each
  // page.
  const shown = shares.filter((share) => wanted.some(({ member }) => member === share.member))
  // `row` searches all shares for its member, so it runs only for the records of this page. Of 45
  // members with a size of 20, page 3 computes 5 rows.
  const { records, ...page } = pageOf(wanted, call.body)
  return {
    ...page,
    records: records.map(row),
    summaryData: {
      currency: CURRENCY,
      lv1BetAmount: sum(shown, 'bet'),
      lv1ExchangeAmount: amountText(withdrawn(shown)),
      lv1FirstRechargeNum: depositsIn(shown).filter(({ isFirst }) => isFirst).length,
      lv1RechargeAmount: amountText(deposited(shown)),
      lv1RechargeNum: depositsIn(shown).length,
      lv1ReferNum: wanted.length,
    },
  }
}
