import { type Call, loggedIn, Refusal, serve } from '../core'
import { book } from '../money'
import { dayText, DAY, pageOf, timeText } from '../records'
import {
  amountText,
  below,
  commissionOf,
  CURRENCY,
  type Day,
  daysOf,
  depositBonus,
  DEPOSIT_RATIO,
  depositedIn,
  depositsIn,
  INVITE_BONUS,
  inviteBonus,
  invitesIn,
  isOnline,
  type Member,
  partOf,
  teamOf,
  total,
} from '../refer/team'

const AGENT_LEVELS = [0, 50_000, 250_000, 1_000_000, 5_000_000, 20_000_000]

const isA = ({ member }: Day) => member.level === 1
const teams = (days: Day[]) => ({ a: days.filter(isA), others: days.filter((day) => !isA(day)), all: days })
const bets = (days: Day[]) => amountText(total(days, ({ bet }) => bet))
const commission = (days: Day[]) => amountText(total(days, commissionOf))

/** What the player's team did in the range that is asked for. */
function asked(call: Call) {
  const { beginTime, endTime } = call.body
  const team = teamOf(loggedIn(call))
  return { team, days: daysOf(team, beginTime, endTime) }
}

function byDay(days: Day[]) {
  const found = new Map<string, Day[]>()
  for (const day of days) found.set(day.day, [...(found.get(day.day) ?? []), day])
  return [...found]
}

const betSums = (days: Day[]) => {
  const { a, others, all } = teams(days)
  return {
    lv1BetAmount: bets(a),
    lv1BetCommission: commission(a),
    teamBetAmount: bets(all),
    teamBetCommission: commission(all),
    teamOtherBetAmount: bets(others),
    teamOtherBetCommission: commission(others),
  }
}

function myData(call: Call) {
  const { team, days } = asked(call)
  const { a } = teams(days)
  const lv1ReferNum = team.filter(({ level }) => level === 1).length
  return {
    currency: CURRENCY,
    allBonus: amountText(inviteBonus(days) + depositBonus(days)),
    inviteBonus: amountText(inviteBonus(days)),
    rechargeBonus: amountText(depositBonus(days)),
    ...betSums(days),
    lv1ExchangeAmount: amountText(total(a, ({ withdrawn }) => withdrawn)),
    lv1FirstRechargeNum: invitesIn(days).length,
    lv1RechargeAmount: amountText(depositedIn(a)),
    lv1RechargeNum: depositsIn(a),
    lv1ReferNum,
    subRechargePlayerIds: invitesIn(days)
      .map(({ member }) => member.player.id)
      .join(),
    teamOtherReferNum: team.length - lv1ReferNum,
    teamReferNum: team.length,
  }
}

function allData(call: Call) {
  const { team, days } = asked(call)
  const { a, others, all } = teams(days)
  const rows = team
    .filter(({ player }) => !call.body.uid || String(player.id) === call.body.uid)
    .map((member) => {
      const own = days.filter((day) => day.member === member)
      return {
        uid: member.player.id,
        betAmount: bets(own),
        rechargeAmount: amountText(depositedIn(own)),
        registerTime: timeText(member.registered),
        upLevel: member.level,
        areaCurrency: CURRENCY,
      }
    })
  return {
    ...pageOf(rows, { size: 1000 }),
    summaryData: {
      currency: CURRENCY,
      lv1RechargeAmount: amountText(depositedIn(a)),
      lv1RechargeNum: depositsIn(a),
      teamOtherRechargeAmount: amountText(depositedIn(others)),
      teamOtherRechargeNum: depositsIn(others),
      teamRechargeAmount: amountText(depositedIn(all)),
      teamRechargeNum: depositsIn(all),
    },
  }
}

function bonuses(call: Call) {
  const { rewardType, subPlayerId } = call.body
  const { days } = asked(call)
  const a = days.filter(isA)
  const isInvite = rewardType === 1
  const rows = (isInvite ? invitesIn(days) : a).flatMap(({ member, deposits }) =>
    deposits.map(({ time, amount }) => ({
      id: member.player.id * 1000 + (Math.floor(time / DAY) % 1000),
      createTime: timeText(time),
      currency: CURRENCY,
      depositAmount: amountText(amount),
      ratio: isInvite ? null : DEPOSIT_RATIO,
      rewardAmount: amountText(isInvite ? INVITE_BONUS : partOf(amount)),
      // A day's bonuses can be claimed on the next.
      rewardStatus: dayText(time) === dayText(Date.now()) ? 1 : 2,
      rewardType,
      subPlayerId: member.player.id,
    })),
  )
  return {
    ...pageOf(
      rows.filter((row) => !subPlayerId || String(row.subPlayerId) === subPlayerId),
      call.body,
    ),
    currency: CURRENCY,
    totalInviteBonus: amountText(inviteBonus(days)),
    totalInviteMembers: invitesIn(days).length,
    totalDepositAmounts: amountText(depositedIn(a)),
    totalDepositBonus: amountText(depositBonus(days)),
  }
}

function subordinates(call: Call) {
  const { uid, isSelf } = call.body
  const { team, days } = asked(call)
  const wanted = isSelf
    ? team.filter(({ level, player }) => (uid ? String(player.id) === uid : level === 1))
    : below(Number(uid)).filter((member) => team.includes(member))
  const row = (member: Member) => {
    const own = days.filter((day) => day.member === member)
    const deposited = depositedIn(own)
    const withdrawn = total(own, (day) => day.withdrawn)
    return {
      uid: member.player.id,
      betAmount: bets(own),
      winLoss: amountText(total(own, ({ winLoss }) => winLoss)),
      rechargeAmount: amountText(deposited),
      exchangeAmount: amountText(withdrawn),
      differenceAmount: amountText(deposited - withdrawn),
      inviteBonus: amountText(inviteBonus(own)),
      rechargeBonus: amountText(depositBonus(own)),
      registerTime: timeText(member.registered),
      lastLoginTime: timeText(Date.now() - (member.player.id % 50) * (DAY / 24)),
      onlineStatus: isOnline(member) ? 0 : 1,
      status: member.frozen ? 1 : 0,
      lv1ReferNum: below(member.player.id).length,
      areaCurrency: CURRENCY,
    }
  }
  const shown = days.filter(({ member }) => wanted.includes(member))
  return {
    ...pageOf(wanted.map(row), call.body),
    summaryData: {
      currency: CURRENCY,
      lv1BetAmount: bets(shown),
      lv1ExchangeAmount: amountText(total(shown, ({ withdrawn }) => withdrawn)),
      lv1FirstRechargeNum: shown.filter(({ isFirst }) => isFirst).length,
      lv1RechargeAmount: amountText(depositedIn(shown)),
      lv1RechargeNum: depositsIn(shown),
      lv1ReferNum: wanted.length,
    },
  }
}

/** The bets of a day, of team A or of the others. */
function betsOf(call: Call) {
  const { day, isTeamA } = call.body
  const { a, others } = teams(daysOf(teamOf(loggedIn(call)), day, day))
  return (isTeamA ? a : others).filter(({ bet }) => bet > 0)
}

/** What can be claimed: the earnings of the last 30 days up to yesterday, less what has been claimed. */
function available(call: Call) {
  const player = loggedIn(call)
  const now = Date.now()
  const days = daysOf(teamOf(player), dayText(now - 30 * DAY), dayText(now - DAY))
  const earned = inviteBonus(days) + depositBonus(days) + total(days, commissionOf)
  return { player, left: Math.max(earned - (player.more.referralClaimed ?? 0), 0) }
}

serve({
  'POST /api/web/inviteAndBetCommission/myData': myData,
  'POST /api/web/inviteAndBetCommission/allData': allData,
  'POST /api/web/inviteAndBetCommission/listInviteAndDepositBonusDetails': bonuses,
  'POST /api/web/inviteAndBetCommission/commissionSummaryData': (call) => {
    const { days } = asked(call)
    const rows = byDay(days.filter(({ bet }) => bet > 0)).map(([day, own]) => ({ day, ...betSums(own) }))
    return { ...pageOf(rows, call.body), summaryData: { currency: CURRENCY, ...betSums(days) } }
  },
  'POST /api/web/inviteAndBetCommission/subordinateData': subordinates,
  'POST /api/web/inviteAndBetCommission/listBonusRecords': (call) => {
    const { days } = asked(call)
    const rows = byDay(days)
      .map(([day, own]) => ({
        currency: CURRENCY,
        day,
        commission: commission(own),
        depositBonus: amountText(depositBonus(own)),
        inviteBonus: amountText(inviteBonus(own)),
      }))
      .filter((row) => Number(row.commission) + Number(row.depositBonus) + Number(row.inviteBonus))
    return {
      currency: CURRENCY,
      dayBonusDetailList: pageOf(rows, call.body).records,
      totalCommission: commission(days),
      totalDepositBonus: amountText(depositBonus(days)),
      totalInviteBonus: amountText(inviteBonus(days)),
    }
  },
  'POST /api/web/inviteAndBetCommission/betAmountData': (call) => {
    const rows = betsOf(call).map(({ member, bet, winLoss }) => ({
      uid: member.player.id,
      betAmount: amountText(bet),
      winLoss: amountText(winLoss),
      areaCurrency: CURRENCY,
    }))
    return { ...pageOf(rows, call.body), summaryData: { currency: CURRENCY } }
  },
  'POST /api/web/inviteAndBetCommission/betCommissionData': (call) => {
    const days = betsOf(call)
    const rows = days.map((day) => {
      const { rebate, level, player } = day.member
      return {
        uid: player.id,
        level,
        betAmount: amountText(day.bet),
        betCommission: amountText(commissionOf(day)),
        contributeNum: 1,
        ratio: String(rebate.rates[Math.min(level, 4) - 1]),
        rebateTypeId: rebate.id,
        rebateTypeName: rebate.name,
        areaCurrency: CURRENCY,
      }
    })
    const summaryData = { betCommissionContributeNum: days.length, currency: CURRENCY }
    return { ...pageOf(rows, call.body), summaryData }
  },

  'POST /api/web/inviteAndBetCommission/summary': (call) => {
    const { player, left } = available(call)
    const now = Date.now()
    const bet = total(daysOf(teamOf(player), dayText(now - 400 * DAY), dayText(now)), (day) => day.bet)
    return {
      currency: CURRENCY,
      avaliableTotalBonus: amountText(left),
      agentLevel: AGENT_LEVELS.findLastIndex((from) => from * 100 <= bet),
      allSubBetAmount: amountText(bet),
    }
  },
  'POST /api/web/inviteAndBetCommission/receive': (call) => {
    const { player, left } = available(call)
    if (!left) throw new Refusal(500, 'There is nothing to claim yet')
    player.more.referralClaimed = (player.more.referralClaimed ?? 0) + left
    book(player, CURRENCY, amountText(left))
  },
})
